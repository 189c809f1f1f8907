namespace Vantor;

/// <summary>The data of a toast, which is a small message about the progress of a goal. Subclasses contain the goal and its progress.</summary>
public class ToastNotificationData(ToastNotificationType toastNotificationType)
{
    public ToastNotificationType toastNotificationType = toastNotificationType;

    /// <summary>The goal that the toast is about. A new toast replaces a waiting one with the same subject.</summary>
    public virtual string subject => "";
}
