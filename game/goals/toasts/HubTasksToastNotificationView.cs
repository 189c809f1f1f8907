namespace Vantor.UI;

/// <summary>A notification that shows a goal's progress. Its button leads to the place of the goal or to the reward.</summary>
public abstract class HubTasksToastNotificationView : ToastNotificationView
{
    /// <summary>Distances inside the card. They leave room for two lines of text above the progress bar.</summary>
    const float Aside = 14, Above = 4, BarHeight = 16, Apart = 2;

    static readonly Vector2 stampSize = new(60, 26), press = new(100, 44);

    const float progressBarDelay = 0.4f, completeFeedbackDelay = 0.2f, StampTime = 0.16f;

    /// <summary>
    /// Seconds that a reward stays visible during a tutorial. It must not cover what the tutorial points at, and can still be collected on the notice board.
    /// </summary>
    const int SecondsInLessons = 5;

    readonly OneAtATime collecting = new();
    Text text = null!;
    ValueBar progressBar = null!;
    ButtonUI goButton = null!, payButton = null!, showButton = null!;
    SceneObject stamp = null!;
    (string, bool) offered;
    bool hasPaid;

    protected SceneObject Face { get; private set; } = null!;

    /// <summary>The visible button for the reward: one collects it here, the other opens the page where it is collected.</summary>
    public ButtonUI CollectButton => PaysHere ? payButton : showButton;

    /// <summary>True if the goal is completed and its reward can be collected.</summary>
    public bool IsReady => data is not null && IsCompleted();

    /// <summary>True if the goal's page on the notice board will show this goal when it opens.</summary>
    public virtual bool IsOnSheet => true;

    protected abstract (int Progress, int Previous, int Goal) Count { get; }

    protected abstract string GetDescription();

    protected abstract bool CanGoTo();

    protected abstract void GoTo();

    protected virtual bool IsCompleted() => Count.Progress >= Count.Goal;

    protected abstract Task Collect();

    /// <summary>True if the notification's own button collects the reward. False if the button opens the notice board instead.</summary>
    protected virtual bool PaysHere => true;

    public override void Initialize(ToastNotificationData data)
    {
        base.Initialize(data);
        UpdateText();
        SetValueBar(Count.Previous, force: true);
        stamp.SetActive(false);
        hasPaid = false;
        Refresh();
    }

    /// <summary>Shows the button that fits the goal's progress.</summary>
    public virtual void Refresh()
    {
        goButton.Object.SetActive(!IsCompleted() && CanGoTo());
        payButton.Object.SetActive(IsCompleted() && PaysHere);
        showButton.Object.SetActive(IsCompleted() && !PaysHere);
        // without a button, the text uses the full width
        goButton.Object.Parent!.SetActive(IsCompleted() || CanGoTo());
        CollectButton.SetEnabled(true);
        if (offered == (data!.subject, IsCompleted()))
            return;
        // a different button is now at the same position, so ignores taps for a moment
        offered = (data.subject, IsCompleted());
        goButton.newcomer!.Arrive();
        CollectButton.newcomer!.Arrive();
    }

    /// <summary>Shows the new progress of a goal whose notification is still visible.</summary>
    public void Continue(ToastNotificationData newer)
    {
        base.Initialize(newer);
        UpdateText();
        SetValueBar(Count.Progress, force: false);
        Refresh();
    }

    public override void UpdateText() => text.Content = data is null ? "" : GetDescription();

    void SetValueBar(int progress, bool force) => progressBar.SetValues(Math.Min(progress, Count.Goal), Count.Goal, force: force);

    public override IEnumerator ShowToastAsync()
    {
        transition.DoTween(true);
        HelperCore.TriggerAudio(AudioList.GOALS_PAPER);
        yield return new WaitSeconds(enterDuration + progressBarDelay);
        SetValueBar(Count.Progress, force: false);
        yield return new WaitUntil(progressBar.FillIsComplete);
        if (IsCompleted())
        {
            yield return new WaitSeconds(completeFeedbackDelay);
            // the stamp covers the progress numbers
            progressBar.text.Content = "";
            stamp.SetActive(true);
            stamp.LocalScale = new(2);
            stamp.TweenScale(Vector3.One, StampTime, Ease.QuadIn);
            yield return new WaitSeconds(StampTime);
            HelperCore.TriggerAudio(AudioList.GOALS_STAMP);
            // keeps a completed goal visible until the player collects the reward or leaves the page
            for (var seconds = 0; !hasPaid && IsCurrent(data!) && (seconds < SecondsInLessons || !HelperCore.HasTutorial()); seconds++)
                yield return new WaitSeconds(1);
            yield break;
        }
        yield return new WaitSeconds(completeDuration);
    }

    /// <summary>Collects the reward and hides the buttons. The notification itself stays visible a moment longer.</summary>
    async Task CollectOnce()
    {
        await Collect();
        if (IsDestroyed)
            return;
        hasPaid = !IsCurrent(data!);
        CollectButton.SetEnabled(!hasPaid);
    }

    /// <param name="isQuiet">True for a less prominent button and a simple fade, so that the card doesn't distract from the page beside it.</param>
    public static T Build<T>(SceneObject layer, Vector2 anchor, Vector2 size, Vector2 place, bool isQuiet) where T : HubTasksToastNotificationView, new()
    {
        var card = layer.Child(typeof(T).Name).Pinned(anchor, size, place);
        card.Add<Layer>();
        card.Painted(Sheets.Paper);
        card.Child("pin").Pinned(new(0.5f, 1), new(18), new(0, 14)).Painted(Sheets.GoldenPin);
        return card.Add<T>(view =>
        {
            var height = size.Y - 2 * Above;
            var row = card.Row(null, Theme.Space, new Edges(Aside, Above), "content").Filling().Centred();
            view.Face = row.Child("face").Sized(height, height);
            row.Column(column =>
            {
                view.text = column.Text("", Theme.Heading with { Size = 15, MinSize = 11 });
                view.text.Object.Sized(height: height - BarHeight - Apart, grow: 1);
                view.progressBar = column.ValueBar(Theme.Green, Theme.GreenBelow, BarHeight);
            }, Apart, name: "about").Sized(height: height, grow: 1);
            var button = row.Child("button").Sized(press.X, press.Y);
            var calm = isQuiet ? Style.Quiet : Style.Go;
            view.goButton = Button(calm, "go", () => HubTasksController.GoFromHere(view.GoTo));
            view.payButton = Button(Style.Buy, "collect", () => view.collecting.Do(view.CollectOnce).Forget());
            view.showButton = Button(calm, "see_missions", () => view.collecting.Do(view.CollectOnce).Forget());
            // covers the end of the progress bar
            view.stamp = card.Stamp(stampSize, 12, Theme.Paper);
            view.stamp.Pinned(new(1, 0.5f), stampSize, new(-Aside - press.X - Theme.Gap, -12));
            view.FillFace();
            view.transition = isQuiet ? card.Fading() : card.Appearing();

            ButtonUI Button(Style style, string text, Action action)
            {
                var one = button.ActionButton(style, new LocalizedText(Texts.HubTasks, text), action, press.X, press.Y);
                one.Object.Filling();
                return one.Guarded(comesWithPage: false);
            }
        });
    }

    /// <summary>Creates the picture at the card's left edge.</summary>
    protected abstract void FillFace();
}
