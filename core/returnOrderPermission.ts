/** The alert for employees who may not cancel or refund orders, by locale. */
const messages: Record<string, PermissionMessage> & Record<'en-US', PermissionMessage> = {
  'zh-CN': { title: '没有权限', message: '您没有撤销订单和退款的权限，请联系管理员开通。', confirm: '知道了' },
  'zh-HK': { title: '沒有權限', message: '你沒有撤銷訂單及退款的權限，請聯絡管理員開通。', confirm: '知道了' },
  'zh-TW': { title: '沒有權限', message: '您沒有取消訂單與退款的權限，請聯絡管理員開通。', confirm: '知道了' },
  'en-US': {
    title: 'No permission',
    message: 'You may not cancel or refund orders. Ask an administrator for this permission.',
    confirm: 'Got it',
  },
  'es-ES': {
    title: 'Sin permiso',
    message: 'No puedes anular ni reembolsar pedidos. Pide este permiso a un administrador.',
    confirm: 'Entendido',
  },
  'vi-VN': {
    title: 'Không có quyền',
    message: 'Bạn không có quyền hủy đơn hoặc hoàn tiền. Vui lòng liên hệ quản trị viên để được cấp quyền.',
    confirm: 'Đã hiểu',
  },
  'pt-PT': {
    title: 'Sem permissão',
    message: 'Não tem permissão para anular nem reembolsar vendas. Peça-a a um administrador.',
    confirm: 'Compreendi',
  },
  'pt-BR': {
    title: 'Sem permissão',
    message: 'Você não tem permissão para cancelar nem reembolsar vendas. Peça a um administrador.',
    confirm: 'Entendi',
  },
  'ko-KR': {
    title: '권한 없음',
    message: '주문을 취소하거나 환불할 권한이 없습니다. 관리자에게 권한을 요청해 주세요.',
    confirm: '확인',
  },
  'ja-JP': {
    title: '権限がありません',
    message: '注文の取消と返金を行う権限がありません。管理者に権限の付与を依頼してください。',
    confirm: 'OK',
  },
  'fr-FR': {
    title: 'Autorisation requise',
    message: 'Vous ne pouvez ni annuler ni rembourser de commandes. Demandez cette autorisation à un administrateur.',
    confirm: 'Compris',
  },
  'ar-SA': {
    title: 'لا توجد صلاحية',
    message: 'ليست لديك صلاحية إلغاء الطلبات أو ردّ مبالغها. اطلب هذه الصلاحية من المسؤول.',
    confirm: 'حسنًا',
  },
  'de-DE': {
    title: 'Keine Berechtigung',
    message:
      'Sie dürfen Verkäufe weder stornieren noch erstatten. Bitten Sie einen Administrator um diese Berechtigung.',
    confirm: 'Verstanden',
  },
  'th-TH': { title: 'ไม่มีสิทธิ์', message: 'คุณไม่มีสิทธิ์ยกเลิกคำสั่งซื้อหรือคืนเงิน โปรดขอสิทธิ์จากผู้ดูแลระบบ', confirm: 'รับทราบ' },
  'fil-PH': {
    title: 'Walang pahintulot',
    message: 'Wala kang pahintulot na magkansela o mag-refund ng order. Humingi ng pahintulot sa administrator.',
    confirm: 'Sige',
  },
  'km-KH': {
    title: 'គ្មានសិទ្ធិ',
    message: 'អ្នកគ្មានសិទ្ធិបោះបង់ការបញ្ជាទិញ ឬសងប្រាក់វិញទេ។ សូមស្នើសុំសិទ្ធិពីអ្នកគ្រប់គ្រង។',
    confirm: 'យល់ព្រម',
  },
  'id-ID': {
    title: 'Tidak ada izin',
    message:
      'Anda tidak memiliki izin untuk membatalkan pesanan atau mengembalikan dana. Mintalah izin ini kepada administrator.',
    confirm: 'Mengerti',
  },
  'ms-MY': {
    title: 'Tiada kebenaran',
    message:
      'Anda tidak dibenarkan membatalkan pesanan atau membuat bayaran balik. Minta kebenaran ini daripada pentadbir.',
    confirm: 'Faham',
  },
}

interface PermissionMessage {
  title: string
  message: string
  confirm: string
}

export const getReturnOrderPermissionMessage = (locale: string) => messages[locale] ?? messages['en-US']
