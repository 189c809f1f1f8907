namespace Vantor;

/// <summary>The piggy bank's button on the city's page. A gem drops into the pig when the player returns from an auction that has added gems.</summary>
public sealed class PiggyBankIcon : Component
{
    const float ShineSize = 64, GemSize = 26, GemFallSeconds = 0.5f, PigSwingSeconds = 0.6f;

    /// <summary>Where the gem's fall begins and ends, as a height above the upper edge of the button.</summary>
    const float GemStartHeight = 60, GemEndHeight = -34;

    public Image pigImage = null!, gemImage = null!;
    public SceneObject shineObject = null!;
    public Text timeLeftText = null!;
    public GroupTransition transition = null!;

    readonly Listeners listeners = new();

    /// <summary>The number of gems and the state that the button shows now. The number is -1 while the button is hidden.</summary>
    int shownAmount = -1;
    PiggyBankState shownState;

    /// <summary>The time left that the button shows now, in seconds; 0 if it shows none.</summary>
    int shownSeconds;

    public static void Build(SceneObject parent)
    {
        // this component must also run while the button is hidden, so it belongs to a row around the button
        var row = parent.AddRow(spacing: 0, name: "piggy").CentreChildrenVertically();
        var (button, picture, timeLeft) = row.AddTemporaryOfferButton("pig", new(TextTables.PiggyBank, "piggy_word"),
            static () => Send(new TriggerOpenPopup(PopupPiggyBank.PageName)));
        row.Add<PiggyBankIcon>(icon =>
        {
            icon.pigImage = picture;
            icon.timeLeftText = timeLeft;
            icon.shineObject = AddShine(picture);
            icon.gemImage = AddHiddenGem(button);
            icon.transition = button.Object.AddScaleTransition();
        });
    }

    /// <summary>Adds the golden shine behind the pig, which is visible while the piggy bank is full.</summary>
    static SceneObject AddShine(Image pigImage)
    {
        var shine = pigImage.Object.Parent!.AddIcon("glow", ShineSize);
        shine.Tint = Theme.GoldLight;
        shine.PinAt(Anchor.Top, size: new(ShineSize), offset: new(0, 12));
        shine.Object.SetAsFirstSibling();
        return shine.Object;
    }

    /// <summary>Adds the gem that falls into the pig. It is visible only during this animation.</summary>
    static Image AddHiddenGem(Button button)
    {
        var gem = button.Object.AddIcon("hc", GemSize);
        gem.PinAt(Anchor.Top, size: new(GemSize), offset: new(0, GemStartHeight));
        gem.Object.SetActive(false);
        return gem;
    }

    protected override void OnCreated() => listeners.Add<TriggerChangePage>(_ => UpdateButton());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            UpdateButton();
    }

    /// <summary>Shows the button while there is a piggy bank, and updates what it shows.</summary>
    void UpdateButton()
    {
        var state = CurrentPiggyBank.AvailabilityState;
        var isAvailable = state != PiggyBankState.GONE;
        if (transition.hasEntered != isAvailable)
            transition.DoTween(isAvailable);
        if (!isAvailable)
        {
            // makes sure that the next piggy bank is shown, whatever it contains
            shownAmount = -1;
            return;
        }

        ShowTimeLeft(state);

        var pages = GameData.Pages;
        var isButtonInView = pages is { currentPage: CityPages.Main, HasPopupOpen: false };
        if (isButtonInView)
            ShowChanges(state);
    }

    /// <summary>Plays the animation of new gems, updates the picture of the pig, and opens the popup when the offer has reached a new stage.</summary>
    void ShowChanges(PiggyBankState state)
    {
        ShowNewGems();

        var amount = CurrentPiggyBank.Data.currentAmount;
        var isUpToDate = amount == shownAmount && state == shownState;
        if (isUpToDate)
            return;

        shownAmount = amount;
        shownState = state;
        ShowPig(amount);
        OpenPopupAtNewStage();
    }

    /// <summary>Shows how long the piggy bank can still be filled. At the last chance to buy it, this time is over and no time is shown.</summary>
    void ShowTimeLeft(PiggyBankState state)
    {
        TimeSpan? timeLeft = null;
        if (state == PiggyBankState.RUNNING)
            timeLeft = CurrentPiggyBank.Config!.GetEndDate(CurrentPiggyBank.Data) - GameTimeController.GetServerCurrentTime();
        timeLeftText.ShowTimeLeft(timeLeft, ref shownSeconds);
    }

    /// <summary>
    /// Plays an animation if an auction has added gems. Waits while the player is still watching something else, such as the truck that brings the items home.
    /// </summary>
    void ShowNewGems()
    {
        // the change of the number of gems that the player hasn't seen yet. It is negative if a new piggy bank has replaced a fuller one
        var feedback = GameData.Get<PiggyBankFeedbackTrack>();
        var unseenChange = feedback.lastVariation;
        if (unseenChange == 0 || IPopupBlocker.IsAnyActive)
            return;

        if (unseenChange > 0)
            PlayGemAnimation();
        feedback.lastVariation = 0;
    }

    /// <summary>Plays the animation in which a gem falls into the pig.</summary>
    void PlayGemAnimation()
    {
        var gemRect = gemImage.Rect;
        gemImage.Object.SetActive(true);
        SetGemHeight(GemStartHeight);
        var fall = gemImage.Object.TweenValue(() => gemRect.AnchoredPosition.Y, GemEndHeight, SetGemHeight, GemFallSeconds, Ease.QuadIn);
        fall.OnEnd = SwallowGem;

        void SetGemHeight(float height) => gemRect.AnchoredPosition = new(0, height);
    }

    void SwallowGem()
    {
        gemImage.Object.SetActive(false);
        HelperCore.TriggerAudio("piggy_hiccup");
        pigImage.Object.TweenRotationSwing(firstSwingDegrees: new(0, 0, 14), PigSwingSeconds);
    }

    /// <summary>Shows a pig that is as fat as the piggy bank is full. A full one shines.</summary>
    void ShowPig(int amount)
    {
        var fullAmount = CurrentPiggyBank.Config!.FullAmount;
        pigImage.Picture = CurrentPiggyBank.GetPigPicture((float)amount / fullAmount);
        shineObject.SetActive(amount >= fullAmount);
    }

    /// <summary>
    /// Opens the piggy bank's popup when its offer reaches a new stage: the gems can be bought, the piggy bank is full, or it is the last chance to buy.
    /// </summary>
    static void OpenPopupAtNewStage()
    {
        var stage = CurrentPiggyBank.OfferStage;
        var lastKnownStage = CurrentPiggyBank.GetLastKnownOfferStage();

        // the stages of one piggy bank only rise, so a lower stage belongs to a new one. Its first stage needs no popup
        var isNewPiggyBank = lastKnownStage is null || stage < lastKnownStage;
        if (isNewPiggyBank)
        {
            CurrentPiggyBank.SaveLastKnownOfferStage(stage);
            return;
        }

        // the popup saves the new stage when it opens
        var hasReachedNewStage = stage > lastKnownStage;
        if (hasReachedNewStage && GameData.PlayerConfigs.enabledStartOfSessionPopups)
            Send(new TriggerQueuedUIPage(PopupPiggyBank.PageName, canAccumulate: false));
    }
}
