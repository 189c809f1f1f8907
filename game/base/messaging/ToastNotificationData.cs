namespace Vantor;

/// <summary>What a progress toast shows; the view reads the goal live from the record.</summary>
public class ToastNotificationData(ToastNotificationType toastNotificationType)
{
    public ToastNotificationType toastNotificationType = toastNotificationType;

    /// <summary>What it tells of.</summary>
    public virtual string subject => "";
}
