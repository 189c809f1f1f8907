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
        var root = page.Child("result").FillParent();
        return root.Add<RewardsMenuView>(view =>
        {
            view.menu = menu;
            var board = root.Child("place").PinAt(new(0.5f, 1), new(380, 176), new(0, -RoomHeader.Top));
            board.Add<TextureLayer>();
            board.AddBackground(WoodStyle);
            board.Text(GetText("your_place"), Theme.TextOnPicture with { Size = 20, MinSize = 14, Wraps = false }).Object
                .PinAt(new(0.5f, 1), new(350, 30), new(0, -14));
            view.positionText = board.Text("", Theme.TextOnColour(104, Theme.OrangeEdge) with { Wraps = false, OutlineWidth = 5 });
            view.positionText.Object.PinAt(new(0.5f, 0), new(350, 124), new(0, Theme.SpacingXS));
            view.result = root.Child("panel").PinAt(new(0.5f, 0), new(900, 178), new(0, Theme.SpacingL));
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
        divisionLeague = panel.Add<UIDivisionLeague>(division => (division.divisionIcon, division.divisionNameText) = (emblem, name));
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
        // the timer must keep running while the panel is still hidden during the drum roll
        timerToNextLeague.stopOnDisable = false;
        timerToNextLeague.Object.PinAt(new(0.5f, 0), new(150, 30));
    }

    public void OnEnterPage()
    {
        if (League.playerLeague is not { } playerLeague)
            return;
        menu.ShowHall();
        menu.hall.ShowItems(League.playerLeagueScore?.items ?? [], static _ => false, isAnimated: false);
        SetCollecting(false);
        var nextDivision = playerLeague.GetNextDivision();
        divisionLeague.Fill(nextDivision);
        rewardsGridView.FillRewards([.. playerLeague.rewards]);
        // without rewards, the texts are wider, because they can use the space of the rewards
        var extraWidth = playerLeague.rewards.Count > 0 ? 0 : 180;
        (resultText.Rect.SizeDelta, networthText.Rect.SizeDelta) = (new(310 + extraWidth, 56), new(250 + extraWidth, 44));
        // the button says "Continue" instead of "Collect" if there are no rewards
        collectButton.textButton!.Localized(playerLeague.rewards.Count > 0 ? new(Texts.Base, "collect") : new(Texts.Gains, "continue"));
        var difference = (nextDivision?.networth ?? 0) - DataContainers.Get<RuntimePlayerStatusScriptable>().Data.leagueNetWorth;
        networthText.Content = TextFormat.Fill(StringTables.Get(Texts.League, difference == 0 ? "worth_stays" : "worth_changes"),
            nextDivision?.networth ?? 0, $"{difference:+#,0;-#,0}");
        resultText.Localized(
            GetText(playerLeague.nextAllocation switch { PlayerLeagueAllocation.UP => "goes_up", PlayerLeagueAllocation.DOWN => "goes_down", _ => "stays" }));
        UpdateTimer();
        StartRoutine(nameof(Reveal), Reveal(playerLeague));
    }

    /// <summary>Counts from the last place in the ranking down to the player's own place, and then shows his result.</summary>
    IEnumerator Reveal(PlayerLeagueData playerLeague)
    {
        result.SetActive(false);
        var lastPlace = Math.Max(playerLeague.scores.Count, playerLeague.endPosition);
        HelperCore.TriggerAudio("league_drum_roll");
        for (var elapsedSeconds = 0f; elapsedSeconds < DrumSeconds; elapsedSeconds += World.Time.Delta)
        {
            var progress = Ease.QuadInOut.At(elapsedSeconds / DrumSeconds);
            positionText.Content = $"{(int)MathF.Round(lastPlace + (playerLeague.endPosition - lastPlace) * progress)}";
            yield return null;
        }
        positionText.Content = $"{playerLeague.endPosition}";
        positionText.Object.LocalScale = new(1.5f);
        positionText.Object.TweenScale(Vector3.One, 0.4f, Ease.BackOut);
        HelperCore.TriggerAudio(
            playerLeague.nextAllocation switch { PlayerLeagueAllocation.UP => "league_up", PlayerLeagueAllocation.DOWN => "league_down", _ => "league_stay" });
        menu.hall.ShowResult(playerLeague.nextAllocation);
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
