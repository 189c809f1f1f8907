namespace Vantor.UI;

/// <summary>
/// Base class for cards that show a goal's progress. They appear as toast notifications and at the upper edge of the notice board. A button leads to the goal's
/// place or collects the reward.
/// </summary>
public abstract class HubTasksToastNotificationView : ToastNotificationView
{
    /// <summary>Sizes inside the card. They are chosen so that two lines of text fit above the progress bar.</summary>
    const float SidePadding = 14, TopPadding = 4, BarHeight = 16, LineSpacing = 2;

    static readonly Vector2 stampSize = new(60, 26), buttonSize = new(100, 44);

    const float progressBarDelay = 0.4f, completeFeedbackDelay = 0.2f, StampSeconds = 0.16f;

    /// <summary>Seconds until a completed goal is hidden during a tutorial, so that its card doesn't cover the tutorial for long.</summary>
    const int TutorialSeconds = 5;

    readonly SingleTaskRunner collectRunner = new();
    Text text = null!;
    ValueBar progressBar = null!;
    ButtonUI goButton = null!, collectHereButton = null!, openPageButton = null!;
    SceneObject doneStamp = null!;

    /// <summary>The ID of the goal for which the buttons were shown last, and whether it was completed.</summary>
    (string GoalId, bool IsCompleted) shownState;
    bool isCollected;

    protected SceneObject PictureArea { get; private set; } = null!;

    /// <summary>The button that is shown when the goal is completed. It either collects the reward directly or opens the notice board.</summary>
    public ButtonUI CollectButton => CollectsDirectly ? collectHereButton : openPageButton;

    /// <summary>True if a goal is shown and completed, so that its reward can be collected.</summary>
    public bool CanCollect => data is not null && IsCompleted();

    /// <summary>True if the player can see this goal on its page of the notice board. False if the page now shows only other goals of the same kind.</summary>
    public virtual bool IsShownOnPage => true;

    protected abstract (int Progress, int Previous, int Goal) ProgressValues { get; }

    protected abstract string GetDescription();

    protected abstract bool CanGoTo();

    protected abstract void GoTo();

    protected virtual bool IsCompleted() => ProgressValues.Progress >= ProgressValues.Goal;

    protected abstract Task Collect();

    /// <summary>True if the card's button collects the reward directly, false if it opens the notice board.</summary>
    protected virtual bool CollectsDirectly => true;

    public override void Initialize(ToastNotificationData data)
    {
        base.Initialize(data);
        UpdateText();

        // begins with the previous progress, so that ShowToastAsync can animate the change
        SetValueBar(ProgressValues.Previous, force: true);
        doneStamp.SetActive(false);
        isCollected = false;

        // shows the button for this goal
        Refresh();
    }

    /// <summary>Shows the button that leads to the goal or, if the goal is completed, the button for its reward.</summary>
    public virtual void Refresh()
    {
        var isCompleted = IsCompleted();
        goButton.Object.SetActive(!isCompleted && CanGoTo());
        collectHereButton.Object.SetActive(isCompleted && CollectsDirectly);
        openPageButton.Object.SetActive(isCompleted && !CollectsDirectly);

        // without a visible button, the text uses the full width
        var buttonArea = goButton.Object.Parent!;
        buttonArea.SetActive(isCompleted || CanGoTo());
        CollectButton.SetEnabled(true);
        PreventAccidentalTap(isCompleted);
    }

    /// <summary>If a new button has appeared, lets it ignore taps for a moment, because they may be meant for the previous button.</summary>
    void PreventAccidentalTap(bool isCompleted)
    {
        var goalId = data!.subject;
        var newState = (goalId, isCompleted);
        if (newState == shownState)
            return;

        shownState = newState;
        goButton.tapGuard!.Restart();
        CollectButton.tapGuard!.Restart();
    }

    /// <summary>Updates the progress of the goal that the card already shows.</summary>
    public void UpdateShownGoal(ToastNotificationData updatedGoal)
    {
        base.Initialize(updatedGoal);
        UpdateText();
        SetValueBar(ProgressValues.Progress, force: false);
        Refresh();
    }

    public override void UpdateText() => text.Content = data is null ? "" : GetDescription();

    void SetValueBar(int progress, bool force) => progressBar.SetValues(Math.Min(progress, ProgressValues.Goal), ProgressValues.Goal, force: force);

    /// <summary>Shows the card and its new progress. Ends when the card can be hidden again.</summary>
    public override IEnumerator ShowToastAsync()
    {
        transition.Show();
        HelperCore.TriggerAudio(AudioList.GOALS_PAPER);

        // the progress changes when the card has appeared
        yield return new WaitSeconds(enterDuration + progressBarDelay);
        SetValueBar(ProgressValues.Progress, force: false);
        yield return new WaitUntil(progressBar.FillIsComplete);

        if (!IsCompleted())
        {
            yield return new WaitSeconds(completeDuration);
            yield break;
        }

        yield return new WaitSeconds(completeFeedbackDelay);
        DropStamp();
        yield return new WaitSeconds(StampSeconds);
        HelperCore.TriggerAudio(AudioList.GOALS_STAMP);

        // the card stays until the player has collected the reward
        var shownSeconds = 0;
        while (HasUncollectedReward() && !MustMakeRoomForTutorial(shownSeconds))
        {
            yield return new WaitSeconds(1);
            shownSeconds++;
        }
    }

    /// <summary>Marks the goal as done with a stamp that falls on the end of the progress bar.</summary>
    void DropStamp()
    {
        // removes the numbers from the progress bar, because the stamp will cover them
        progressBar.text.Content = "";
        doneStamp.SetActive(true);
        doneStamp.LocalScale = new(2);
        doneStamp.TweenScale(Vector3.One, StampSeconds, Ease.QuadIn);
    }

    bool HasUncollectedReward() => !isCollected && IsUpToDate(data!);

    static bool MustMakeRoomForTutorial(int shownSeconds) => shownSeconds >= TutorialSeconds && HelperCore.HasTutorial();

    /// <summary>Collects the reward and disables its button. The notification stays visible a moment longer.</summary>
    async Task CollectReward()
    {
        // after the reward is collected, CollectButton may return another button
        var tappedButton = CollectButton;
        await Collect();
        if (IsDestroyed)
            return;

        // a goal is out of date as soon as its reward is collected
        isCollected = !IsUpToDate(data!);

        // the player can try again if the request has failed
        var canTryAgain = !isCollected;
        tappedButton.SetEnabled(canTryAgain);
    }

    /// <param name="isQuiet">True for a less prominent button and a simple fade, so that the card doesn't distract from the page around it.</param>
    public static T BuildCard<T>(SceneObject parent, Vector2 anchor, Vector2 size, Vector2 position, bool isQuiet)
        where T : HubTasksToastNotificationView, new()
    {
        var card = parent.AddChild(typeof(T).Name).PinAt(anchor, size: size, offset: position);
        card.Add<CachedUiLayer>();
        card.AddBackground(PaperSheetFactory.PaperStyle);
        card.AddChild("pin").PinAt(Anchor.Top, size: new(18), offset: new(0, 14)).AddBackground(PaperSheetFactory.GoldenPinStyle);
        return card.Add<T>(view =>
        {
            var row = card.AddRow(spacing: Theme.SpacingS, padding: new Insets(SidePadding, TopPadding), name: "content")
                .FillParent().CentreChildrenVertically();
            var rowHeight = size.Y - 2 * TopPadding;
            view.PictureArea = row.AddChild("face").SetSize(rowHeight, rowHeight);
            view.AddTextAndProgress(row, rowHeight);
            view.AddButtons(row, isQuiet);

            // places the stamp over the end of the progress bar
            view.doneStamp = card.AddDoneStamp(stampSize, 12, Theme.Paper);
            view.doneStamp.PinAt(Anchor.Right, size: stampSize, offset: new(-SidePadding - buttonSize.X - Theme.SpacingXS, -12));
            view.BuildPicture();
            view.transition = isQuiet ? card.AddFadeTransition() : card.AddScaleAndFadeTransition();
        });
    }

    void AddTextAndProgress(SceneObject row, float height) => row.AddColumn(column =>
    {
        text = column.AddEmptyText(Theme.Heading with { FontSize = 15, MinFontSize = 11 });
        text.Object.SetSize(height: height - BarHeight - LineSpacing, grow: 1);
        progressBar = column.AddProgressBarWithText(Theme.Green, Theme.GreenBottom, BarHeight);
        progressBar.text!.Style = Theme.CreateTextOnColour(13, Theme.DarkBrown) with { Wraps = false };
    }, LineSpacing, name: "about").SetSize(height: height, grow: 1);

    /// <summary>Adds three buttons at the same place. At most one of them is visible.</summary>
    void AddButtons(SceneObject row, bool isQuiet)
    {
        var buttonArea = row.AddChild("button").SetSize(buttonSize.X, buttonSize.Y);

        // leads to the place where the player can reach the goal
        var navigationStyle = isQuiet ? ButtonStyle.Secondary : ButtonStyle.Accent;
        goButton = AddButton(navigationStyle, "go", () => HubTasksController.CloseAndGo(GoTo));

        // these two are for completed goals. Collect either collects the reward here, or opens the notice board, where the player can collect it
        collectHereButton = AddButton(ButtonStyle.Primary, "collect", RunCollect);
        openPageButton = AddButton(navigationStyle, "see_missions", RunCollect);

        ButtonUI AddButton(ButtonStyle style, string textKey, Action action)
        {
            var button = buttonArea.AddActionButton(style, new LocalizedText(TextTables.HubTasks, textKey), action, buttonSize.X, buttonSize.Y);
            button.FillParent();
            return button.AddAccidentalTapGuard(restartsWhenPageOpens: false);
        }

        void RunCollect() => collectRunner.RunUnlessBusy(CollectReward).Forget();
    }

    /// <summary>Builds the picture at the left edge of the card.</summary>
    protected abstract void BuildPicture();
}
