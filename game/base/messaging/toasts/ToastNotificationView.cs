namespace Vantor.UI;

/// <summary>A small card that appears, shows a message and disappears again.</summary>
public abstract class ToastNotificationView : Component
{
    public float enterDuration = 0.5f, completeDuration = 1, exitDuration = 0.5f;
    public BaseTransition transition = null!;

    public ToastNotificationData? data { get; private set; }

    public virtual void Initialize(ToastNotificationData data) => this.data = data;

    /// <summary>Returns whether the message is still up to date. Called just before the toast appears.</summary>
    public virtual bool IsUpToDate(ToastNotificationData data) => true;

    public virtual IEnumerator ShowToastAsync()
    {
        transition.DoTween(true);
        yield return new WaitSeconds(enterDuration + completeDuration);
    }

    public IEnumerator HideToastAsync()
    {
        transition.DoTween(false);
        yield return new WaitSeconds(exitDuration);
    }

    public abstract void UpdateText();

    protected override void OnCreated() => StringTables.TextsChanged += UpdateText;

    protected override void OnDestroyed() => StringTables.TextsChanged -= UpdateText;
}
