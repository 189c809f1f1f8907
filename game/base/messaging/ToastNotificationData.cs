namespace Vantor;

/// <summary>The data of a progress toast. The view reads the progress itself from the player's record.</summary>
public class ToastNotificationData(ToastNotificationType toastNotificationType)
{
    public ToastNotificationType toastNotificationType = toastNotificationType;

    /// <summary>The goal that the toast is about. A new toast replaces a waiting one with the same subject.</summary>
    public virtual string subject => "";
}
