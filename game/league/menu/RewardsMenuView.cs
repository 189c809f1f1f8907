using static Vantor.UI.Kit.LeaguePartFactory;

namespace Vantor.League;

/// <summary>The part of the league page with the week's result: the player's place, his next division and his rewards.</summary>
public sealed class RewardsMenuView : Component
{
    const float DrumSeconds = 2.2f;

    Text positionText = null!, resultText = null!, networthText = null!;
    UIDivisionLeague divisionLeague = null!;
    RewardsGridView rewardsGridView = null!;
    SceneObject result = null!, timerPainel = null!;
    TimerUI timerToNextLeague = null!;
    ButtonUI collectButton = null!;
    LeagueMenuController menu = null!;
    bool isCollecting;

    static RuntimeLeagueData League => DataContainers.Get<RuntimeLeagueScriptable>().Data;

    public static RewardsMenuView Build(SceneObject page, LeagueMenuController menu)
    {
        var home = page.Child("result").FillParent();
        return home.Add<RewardsMenuView>(view =>
        {
            view.menu = menu;
            var board = home.Child("place").PinAt(new(0.5f, 1), new(380, 176), new(0, -RoomHeader.Top));
            board.Add<TextureLayer>();
            board.AddBackground(WoodStyle);
            board.Text(GetText("your_place"), Theme.TextOnPicture with { Size = 20, MinSize = 14, Wraps = false }).Object
                .PinAt(new(0.5f, 1), new(350, 30), new(0, -14));
            view.positionText = board.Text("", Theme.TextOnColour(104, Theme.OrangeEdge) with { Wraps = false, OutlineWidth = 5 });
            view.positionText.Object.PinAt(new(0.5f, 0), new(350, 124), new(0, Theme.SpacingXS));
            view.result = home.Child("panel").PinAt(new(0.5f, 0), new(900, 178), new(0, Theme.SpacingL));
            view.BuildPanel(view.result);
        });
    }

    void BuildPanel(SceneObject panel)
    {
        panel.Add<TextureLayer>();
        panel.AddBackground(Theme.Panel);
        var emblem = panel.Picture(null, 116);
        emblem.Object.PinAt(new(0, 0.5f), new(116), new(Theme.SpacingL, 6));
        resultText = panel.Text("", Theme.Heading with { Size = 26, MinSize = 14 });
        resultText.Object.PinAt(new(0, 1), new(310, 56), new(156, -18));
        var name = panel.Text("", Theme.Body with { Weight = FontWeight.Bold, MinSize = 12 });
        name.Object.PinAt(new(0, 0.5f), new(300, 28), new(156, -2));
        divisionLeague = panel.Add<UIDivisionLeague>(one => (one.divisionIcon, one.divisionNameText) = (emblem, name));
        panel.Icon("net_worth", 28).Object.PinAt(new(0, 0), new(28), new(156, 24));
        networthText = panel.Text("", Theme.Body with { Size = 15, MinSize = 11 });
        networthText.Object.PinAt(new(0, 0), new(250, 44), new(190, 16));
        rewardsGridView = panel.Child("prizes").PinAt(new(0.5f, 0.5f), new(200, 96), new(94, 8)).RewardsGrid();
        rewardsGridView.Object.FillParent();
        collectButton = panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "collect"),
            () => CollectRewards().Forget(), 220, 74, "collect prizes").PressOnEnter();
        collectButton.Object.PinAt(new(1, 0.5f), new(220, 74), new(-Theme.SpacingL, 22));
        timerPainel = panel.Child("next").PinAt(new(1, 0), new(240, 52), new(-Theme.SpacingM, 16));
        timerPainel.Text(GetText("next_league_in"), Theme.Note with { Align = TextAlign.Centre }).Object.PinAt(new(0.5f, 1), new(240, 18));
        timerToNextLeague = timerPainel.Timer(150);
        // the timer must also run while the drum roll still hides it
        timerToNextLeague.stopOnDisable = false;
        timerToNextLeague.Object.PinAt(new(0.5f, 0), new(150, 30));
    }

    public void OnEnterPage()
    {
        if (League.playerLeague is not { } own)
            return;
        menu.ShowHall();
        menu.hall.ShowItems(League.playerLeagueScore?.items ?? [], static _ => false, isAnimated: false);
        SetCollecting(false);
        var next = own.GetNextDivision();
        divisionLeague.Fill(next);
        rewardsGridView.FillRewards([.. own.rewards]);
        // without rewards, the texts use the free space
        var free = own.rewards.Count > 0 ? 0 : 180;
        (resultText.Rect.SizeDelta, networthText.Rect.SizeDelta) = (new(310 + free, 56), new(250 + free, 44));
        // without rewards, the button only continues
        collectButton.textButton!.Localized(own.rewards.Count > 0 ? new(Texts.Base, "collect") : new(Texts.Gains, "continue"));
        var difference = (next?.networth ?? 0) - DataContainers.Get<RuntimePlayerStatusScriptable>().Data.leagueNetWorth;
        networthText.Content = TextFormat.Fill(StringTables.Get(Texts.League, difference == 0 ? "worth_stays" : "worth_changes"),
            next?.networth ?? 0, $"{difference:+#,0;-#,0}");
        resultText.Localized(
            GetText(own.nextAllocation switch { PlayerLeagueAllocation.UP => "goes_up", PlayerLeagueAllocation.DOWN => "goes_down", _ => "stays" }));
        UpdateTimer();
        StartRoutine(nameof(Reveal), Reveal(own));
    }

    /// <summary>Counts down from the last place to the player's own, faster and faster.</summary>
    IEnumerator Reveal(PlayerLeagueData own)
    {
        result.SetActive(false);
        var count = Math.Max(own.scores.Count, own.endPosition);
        HelperCore.TriggerAudio("league_drum_roll");
        for (var time = 0f; time < DrumSeconds; time += World.Time.Delta)
        {
            var share = Ease.QuadInOut.At(time / DrumSeconds);
            positionText.Content = $"{(int)MathF.Round(count + (own.endPosition - count) * share)}";
            yield return null;
        }
        positionText.Content = $"{own.endPosition}";
        positionText.Object.LocalScale = new(1.5f);
        positionText.Object.TweenScale(Vector3.One, 0.4f, Ease.BackOut);
        HelperCore.TriggerAudio(
            own.nextAllocation switch { PlayerLeagueAllocation.UP => "league_up", PlayerLeagueAllocation.DOWN => "league_down", _ => "league_stay" });
        menu.hall.ShowResult(own.nextAllocation);
        yield return new WaitSeconds(0.7f);
        result.SetActive(true);
        result.LocalScale = new(0.8f);
        result.TweenScale(Vector3.One, 0.3f, Ease.BackOut);
        rewardsGridView.DisableRewards();
        rewardsGridView.AnimateRewards();
    }

    void UpdateTimer()
    {
        var isScheduled = League.league.GetLeagueStatus(GameTimeController.GetServerCurrentTime()) == LeagueStatus.SCHEDULED;
        timerPainel.SetActive(isScheduled);
        collectButton.Object.Rect!.AnchoredPosition = new(-Theme.SpacingL, isScheduled ? 22 : 3);
        if (isScheduled)
            timerToNextLeague.SetTimer(League.league.startDate, UpdateTimer);
    }

    void SetCollecting(bool isOn)
    {
        isCollecting = isOn;
        collectButton.SetEnabled(!isOn);
    }

    async Task CollectRewards()
    {
        if (isCollecting)
            return;
        SetCollecting(true);
        var isDone = false;
        try
        {
            if (await League.PostLeagueCollectReward() is not { isSuccess: true, Result: { } answer })
                return;
            isDone = true;
            if (answer.HasMysteryBox())
                await new WaitForEvent<OnAllMysteryBoxClose>().Task;
            await HelperCore.WaitForParticlesTask();
        }
        finally
        {
            if (!isDone)
                SetCollecting(false);
        }
        if (!IsDestroyed)
            menu.CloseLeague();
    }
}
