namespace Vantor;

/// <summary>The piggy bank's button on the city's page. A gem drops into the pig when the player returns from an auction that has added gems.</summary>
public sealed class PiggyBankIcon : Component
{
    const float ShineSize = 64, GemSize = 26, GemFallSeconds = 0.5f;

    public Image pigImage = null!, gemImage = null!;
    public SceneObject shineObject = null!;
    public Text timeLeftText = null!;
    public GroupTransition transition = null!;

    readonly Listeners listeners = new();
    int shownAmount = -1, shownSeconds;
    PiggyBankState shownState;

    public static void Build(SceneObject parent)
    {
        // creates a row around the button for this component, which must also run while the button is hidden
        var holder = parent.AddRow(null, 0, name: "piggy").CentreChildren();
        var (button, picture, timeLeft) = holder.AddTemporaryOfferButton("pig", new(TextTables.PiggyBank, "piggy_word"),
            static () => Send(new TriggerOpenPopup(PopupPiggyBank.PageName)));
        var buttonObject = button.Object;
        holder.Add<PiggyBankIcon>(icon =>
        {
            icon.pigImage = picture;
            icon.timeLeftText = timeLeft;
            icon.shineObject = picture.Object.Parent!.AddIcon("glow", ShineSize).Object.PinAt(Anchor.Top, size: new(ShineSize), offset: new(0, 12));
            icon.shineObject.Get<Image>()!.Tint = Theme.GoldLight;
            icon.shineObject.SetAsFirstSibling();
            icon.gemImage = buttonObject.AddIcon("hc", GemSize);
            icon.gemImage.Object.PinAt(Anchor.Top, size: new(GemSize), offset: new(0, 30)).SetActive(false);
            icon.transition = buttonObject.AddScaleTransition();
        });
    }

    protected override void OnCreated() => listeners.Add<TriggerChangePage>(_ => UpdateButton());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            UpdateButton();
    }

    void UpdateButton()
    {
        var state = CurrentPiggyBank.AvailabilityState;
        var piggyBank = CurrentPiggyBank.Data;
        if (transition.hasEntered != (state != PiggyBankState.GONE))
            transition.DoTween(state != PiggyBankState.GONE);
        if (state == PiggyBankState.GONE)
        {
            shownAmount = -1;
            return;
        }

        var config = CurrentPiggyBank.Settings.FindConfig(piggyBank)!;
        timeLeftText.ShowTimeLeft(state == PiggyBankState.RUNNING ? config.GetEndDate(piggyBank) - GameTimeController.GetServerCurrentTime() : null,
            ref shownSeconds);
        if (DataContainers.Get<RuntimePagesScriptable>().Data is not { currentPage: CityPages.Main, HasPopupOpen: false })
            return;

        ShowNewGems();
        if ((piggyBank.currentAmount, state) == (shownAmount, shownState))
            return;

        shownAmount = piggyBank.currentAmount;
        shownState = state;
        pigImage.Picture = CurrentPiggyBank.GetPigPicture((float)shownAmount / config.FullAmount);
        shineObject.SetActive(shownAmount >= config.FullAmount);
        OpenForNewStage();
    }

    /// <summary>
    /// Plays an animation if an auction has added gems. Waits while the player is still watching something else, such as the truck that brings the items home.
    /// </summary>
    void ShowNewGems()
    {
        var feedback = DataContainers.Get<PiggyBankFeedbackTrack>();
        if (feedback.lastVariation == 0 || IPopupBlocker.IsAnyActive)
            return;

        if (feedback.lastVariation > 0)
            PlayGemAnimation();
        feedback.lastVariation = 0;
    }

    /// <summary>Plays the animation in which a gem falls into the pig.</summary>
    void PlayGemAnimation()
    {
        var gemObject = gemImage.Object;
        var gemRect = gemImage.Rect;
        gemObject.SetActive(true);
        gemRect.AnchoredPosition = new(0, 60);
        gemObject.TweenValue(() => gemRect.AnchoredPosition.Y, -34, y => gemRect.AnchoredPosition = new(0, y), GemFallSeconds, Ease.QuadIn).OnEnd = () =>
        {
            gemObject.SetActive(false);
            HelperCore.TriggerAudio("piggy_hiccup");
            pigImage.Object.TweenRotationSwing(new(0, 0, 14), 0.6f);
        };
    }

    /// <summary>
    /// Opens the piggy bank's popup when its offer reaches a new stage: the gems can be bought, the piggy bank is full, or it is the last chance to buy.
    /// </summary>
    static void OpenForNewStage()
    {
        var stage = CurrentPiggyBank.OfferStageIndex;
        var seen = CurrentPiggyBank.LastShownOfferStageIndex;
        if (seen < 0 || stage < seen)
            CurrentPiggyBank.LastShownOfferStageIndex = stage;
        else if (stage > seen && DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.enabledStartOfSessionPopups)
            Send(new TriggerQueuedUIPage(PopupPiggyBank.PageName, canAccumulate: false));
    }
}
