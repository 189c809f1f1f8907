namespace Vantor;

/// <summary>The piggy bank's button on the city's page. A gem drops into the pig when the player returns from an auction that has added gems.</summary>
public sealed class PiggyBankIcon : Component
{
    const float Size = 64, GemSize = 26, FallSeconds = 0.5f;

    public Image pig = null!, gem = null!;
    public SceneObject shine = null!;
    public Text timeLeft = null!;
    public GroupTransition transition = null!;

    readonly Listeners listeners = new();
    int shownAmount = -1, shownMinutes = int.MinValue;
    PiggyBankState shownState;

    public static void Build(SceneObject parent)
    {
        // creates a row around the button for this component, which must also run while the button is hidden
        var holder = parent.Row(null, 0, name: "piggy").CentreChildren();
        var (button, picture, timeLeft) = holder.TemporaryButton("pig", new(Texts.PiggyBank, "piggy_word"),
            static () => Send(new TriggerOpenPopup(PopupPiggyBank.PageName)));
        var buttonObject = button.Object;
        holder.Add<PiggyBankIcon>(icon =>
        {
            (icon.pig, icon.timeLeft) = (picture, timeLeft);
            icon.shine = picture.Object.Parent!.Icon("glow", Size).Object.PinAt(new(0.5f, 1), new(Size), new(0, 12));
            icon.shine.Get<Image>()!.Tint = Theme.GoldLight;
            icon.shine.SetAsFirstSibling();
            icon.gem = buttonObject.Icon("hc", GemSize);
            icon.gem.Object.PinAt(new(0.5f, 1), new(GemSize), new(0, 30)).SetActive(false);
            icon.transition = buttonObject.AddScaleTransition();
        });
    }

    protected override void OnCreated() => listeners.Add<TriggerChangePage>(_ => Refresh());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            Refresh();
    }

    void Refresh()
    {
        var (state, piggyBank) = (CurrentPiggyBank.State, CurrentPiggyBank.Data);
        if (transition.hasEntered != (state != PiggyBankState.GONE))
            transition.DoTween(state != PiggyBankState.GONE);
        if (state == PiggyBankState.GONE)
        {
            shownAmount = -1;
            return;
        }
        var config = CurrentPiggyBank.Settings.Find(piggyBank)!;
        ShowTime(state, config.GetEnd(piggyBank));
        if ((piggyBank.currentAmount, state) == (shownAmount, shownState)
            || DataContainers.Get<RuntimePagesScriptable>().Data is not { currentPage: CityPages.Main, HasPopupOpen: false })
            return;
        if (shownAmount >= 0 && piggyBank.currentAmount > shownAmount)
            PlayGemAnimation();
        (shownAmount, shownState) = (piggyBank.currentAmount, state);
        pig.Picture = CurrentPiggyBank.GetPicture((float)shownAmount / config.FullAmount);
        shine.SetActive(shownAmount >= config.FullAmount);
        OpenForNewStage();
    }

    void ShowTime(PiggyBankState state, DateTime end)
    {
        TimeSpan? left = state == PiggyBankState.RUNNING ? end - GameTimeController.GetServerCurrentTime() : null;
        var minutes = (int)(left?.TotalMinutes ?? -1);
        if (minutes == shownMinutes)
            return;
        shownMinutes = minutes;
        timeLeft.ShowLargestUnit(left);
    }

    /// <summary>Plays the animation in which a gem falls into the pig.</summary>
    void PlayGemAnimation()
    {
        var (gemObject, gemRect) = (gem.Object, gem.Rect);
        gemObject.SetActive(true);
        gemRect.AnchoredPosition = new(0, 60);
        gemObject.TweenValue(() => gemRect.AnchoredPosition.Y, -34, y => gemRect.AnchoredPosition = new(0, y), FallSeconds, Ease.QuadIn).OnEnd = () =>
        {
            gemObject.SetActive(false);
            HelperCore.TriggerAudio("piggy_hiccup");
            pig.Object.TweenPunch(new(0, 0, 14), 0.6f);
        };
    }

    /// <summary>
    /// Opens the popup by itself, once for each new stage: when the gems can be bought, when the piggy bank is full, and at the last chance to buy.
    /// </summary>
    static void OpenForNewStage()
    {
        var (stage, seen) = (CurrentPiggyBank.Stage, CurrentPiggyBank.LastShownStage);
        if (seen < 0 || stage < seen)
            CurrentPiggyBank.LastShownStage = stage;
        else if (stage > seen && DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.enabledStartOfSessionPopups)
            Send(new TriggerQueuedUIPage(PopupPiggyBank.PageName, canAccumulate: false));
    }
}
