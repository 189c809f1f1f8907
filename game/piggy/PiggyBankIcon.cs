namespace Vantor;

/// <summary>The piggy bank's button on the city's page. When the player returns from an auction that has added gems, one drops into it.</summary>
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

    public static void Build(SceneObject row)
    {
        // the component is on the holder, because it must also run while the button is hidden
        var holder = row.Row(null, 0, name: "piggy").CentreChildren();
        var (button, picture, timeLeft) = holder.TemporaryButton("pig", new(Texts.PiggyBank, "piggy_word"),
            static () => Send(new TriggerOpenPopup(PopupPiggyBank.PageName)));
        var home = button.Object;
        holder.Add<PiggyBankIcon>(icon =>
        {
            (icon.pig, icon.timeLeft) = (picture, timeLeft);
            icon.shine = picture.Object.Parent!.Icon("glow", Size).Object.PinAt(new(0.5f, 1), new(Size), new(0, 12));
            icon.shine.Get<Image>()!.Tint = Theme.GoldLight;
            icon.shine.SetAsFirstSibling();
            icon.gem = home.Icon("hc", GemSize);
            icon.gem.Object.PinAt(new(0.5f, 1), new(GemSize), new(0, 30)).SetActive(false);
            icon.transition = home.AddScaleTransition();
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
        var (state, own) = (CurrentPiggyBank.State, CurrentPiggyBank.Data);
        if (transition.hasEntered != (state != PiggyBankState.GONE))
            transition.DoTween(state != PiggyBankState.GONE);
        if (state == PiggyBankState.GONE)
        {
            shownAmount = -1;
            return;
        }
        var kind = CurrentPiggyBank.Settings.Find(own)!;
        ShowTime(state, kind.GetEnd(own));
        if ((own.currentAmount, state) == (shownAmount, shownState)
            || DataContainers.Get<RuntimePagesScriptable>().Data is not { currentPage: CityPages.Main, HasPopupOpen: false })
            return;
        if (shownAmount >= 0 && own.currentAmount > shownAmount)
            PlayGemAnimation();
        (shownAmount, shownState) = (own.currentAmount, state);
        pig.Picture = CurrentPiggyBank.GetPicture((float)shownAmount / kind.FullAmount);
        shine.SetActive(shownAmount >= kind.FullAmount);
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

    /// <summary>Plays the animation in which a gem drops into the pig.</summary>
    void PlayGemAnimation()
    {
        var (drop, place) = (gem.Object, gem.Rect);
        drop.SetActive(true);
        place.AnchoredPosition = new(0, 60);
        drop.TweenValue(() => place.AnchoredPosition.Y, -34, y => place.AnchoredPosition = new(0, y), FallSeconds, Ease.QuadIn).OnEnd = () =>
        {
            drop.SetActive(false);
            HelperCore.TriggerAudio("piggy_hiccup");
            pig.Object.TweenPunch(new(0, 0, 14), 0.6f);
        };
    }

    /// <summary>Opens the popup once for each new stage: when the gems can be bought, when the bank is full, and before it leaves.</summary>
    static void OpenForNewStage()
    {
        var (stage, seen) = (CurrentPiggyBank.Stage, CurrentPiggyBank.LastShownStage);
        if (seen < 0 || stage < seen)
            CurrentPiggyBank.LastShownStage = stage;
        else if (stage > seen && DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.enabledStartOfSessionPopups)
            Send(new TriggerQueuedUIPage(PopupPiggyBank.PageName, canAccumulate: false));
    }
}
