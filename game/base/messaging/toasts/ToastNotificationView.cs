namespace Vantor.UI;

/// <summary>A small card that appears, shows a message and disappears again.</summary>
public abstract class ToastNotificationView : Component
{
    /// <summary>Seconds in which the toast appears, stays visible, and disappears.</summary>
    public float enterDuration = 0.5f, completeDuration = 1, exitDuration = 0.5f;
    public BaseTransition transition = null!;

    public ToastNotificationData? data { get; private set; }

    /// <summary>Called just before the toast appears. An override must call this method, and then fills the toast with the data.</summary>
    public virtual void Initialize(ToastNotificationData data) => this.data = data;

    /// <summary>Returns whether the message is still up to date. Called just before the toast appears.</summary>
    public virtual bool IsUpToDate(ToastNotificationData data) => true;

    /// <summary>Shows the toast, and ends when it can disappear. An override can show an animation meanwhile.</summary>
    public virtual IEnumerator ShowToastAsync()
    {
        transition.Show();
        yield return new WaitSeconds(enterDuration + completeDuration);
    }

    public IEnumerator HideToastAsync()
    {
        transition.Hide();
        yield return new WaitSeconds(exitDuration);
    }

    /// <summary>Called when the language or its texts have changed. An override sets the toast's texts again.</summary>
    public abstract void UpdateText();

    protected override void OnCreated() => StringTables.TextsChanged += UpdateText;

    protected override void OnDestroyed() => StringTables.TextsChanged -= UpdateText;
}
