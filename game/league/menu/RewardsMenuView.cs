using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>The part of the league page with the player's result of the week: the place in the ranking, the next division and the rewards.</summary>
public sealed class RewardsMenuView : Component
{
    const float DrumRollSeconds = 2.2f;

    Text positionText = null!, resultText = null!, networthText = null!;
    UIDivisionLeague divisionLeague = null!;
    RewardsGridView rewardsGridView = null!;
    SceneObject resultPanel = null!, timerPainel = null!;
    TimerUI timerToNextLeague = null!;
    ButtonUI collectButton = null!;
    LeagueMenuController menu = null!;
    bool isCollecting;

    public static RewardsMenuView Build(SceneObject page, LeagueMenuController menu)
    {
        var root = page.AddChild("result").FillParent();
        return root.Add<RewardsMenuView>(view =>
        {
            view.menu = menu;
            var board = root.AddChild("place").PinAt(Anchor.Top, size: new(380, 176), offset: new(0, -RoomHeaderFactory.HeaderDistanceFromTop));
            board.Add<CachedUiLayer>();
            board.AddBackground(WoodStyle);
            board.AddText(GetLeagueText("your_place"), Theme.TextOnPicture with { FontSize = 20, MinFontSize = 14, Wraps = false })
                .PinAt(Anchor.Top, size: new(350, 30), offset: new(0, -14));
            view.positionText = board.AddEmptyText(Theme.CreateTextOnColour(104, Theme.OrangeEdge) with { Wraps = false, OutlineWidth = 5 });
            view.positionText.PinAt(Anchor.Bottom, size: new(350, 124), offset: new(0, Theme.SpacingXS));
            view.resultPanel = root.AddChild("panel").PinAt(Anchor.Bottom, size: new(900, 178), offset: new(0, Theme.SpacingL));
            view.BuildPanel(view.resultPanel);
        });
    }

    void BuildPanel(SceneObject panel)
    {
        panel.Add<CachedUiLayer>();
        panel.AddBackground(Theme.Panel);
        var emblem = panel.AddEmptyPicture(116);
        emblem.PinAt(Anchor.Left, size: new(116), offset: new(Theme.SpacingL, 6));
        resultText = panel.AddEmptyText(Theme.Heading with { FontSize = 26, MinFontSize = 14 });
        resultText.PinAt(Anchor.TopLeft, size: new(310, 56), offset: new(156, -18));
        var name = panel.AddEmptyText(Theme.Body with { Weight = FontWeight.Bold, MinFontSize = 12 });
        name.PinAt(Anchor.Left, size: new(300, 28), offset: new(156, -2));
        divisionLeague = panel.Add<UIDivisionLeague>(division => (division.divisionIcon, division.divisionNameText) = (emblem, name));
        panel.AddIcon("net_worth", 28).PinAt(Anchor.BottomLeft, size: new(28), offset: new(156, 24));
        networthText = panel.AddEmptyText(Theme.Body with { FontSize = 15, MinFontSize = 11 });
        networthText.PinAt(Anchor.BottomLeft, size: new(250, 44), offset: new(190, 16));
        rewardsGridView = panel.AddChild("prizes").PinAt(Anchor.Centre, size: new(200, 96), offset: new(94, 8)).AddRewardsGrid();
        rewardsGridView.FillParent();
        collectButton = panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"),
            () => CollectRewards().Forget(), 220, 74, "collect prizes").PressOnEnterKey();
        collectButton.PinAt(Anchor.Right, size: new(220, 74), offset: new(-Theme.SpacingL, 22));
        timerPainel = panel.AddChild("next").PinAt(Anchor.BottomRight, size: new(240, 52), offset: new(-Theme.SpacingM, 16));
        timerPainel.AddText(GetLeagueText("next_league_in"), Theme.Note with { Align = TextAlign.Centre }).PinAt(Anchor.Top, size: new(240, 18));
        timerToNextLeague = timerPainel.AddTimer(width: 150);

        // keeps the countdown to the next league running while its panel is still hidden during the drum roll
        timerToNextLeague.stopOnDisable = false;
        timerToNextLeague.PinAt(Anchor.Bottom, size: new(150, 30));
    }

    public void OnEnterPage()
    {
        if (GameData.League.playerLeague is not { } playerLeague)
            return;

        menu.ShowOwnHall();
        menu.hall.ShowItems(GameData.League.playerLeagueScore?.items ?? [], static _ => false, isAnimated: false);
        SetCollecting(false);
        var nextDivision = playerLeague.GetNextDivision();
        divisionLeague.Fill(nextDivision);
        rewardsGridView.FillRewards([.. playerLeague.rewards]);

        // without rewards, the texts are wider, because they can use the space of the rewards
        var extraWidth = playerLeague.rewards.Count > 0 ? 0 : 180;
        resultText.Rect.SizeDelta = new(310 + extraWidth, 56);
        networthText.Rect.SizeDelta = new(250 + extraWidth, 44);

        // the button says "Continue" instead of "Collect" if there are no rewards
        collectButton.textButton!.Localize(playerLeague.rewards.Count > 0 ? new(TextTables.Common, "collect") : new(TextTables.Rewards, "continue"));
        var difference = (nextDivision?.networth ?? 0) - GameData.PlayerStatus.leagueNetWorth;
        networthText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, difference == 0 ? "worth_stays" : "worth_changes"),
            nextDivision?.networth ?? 0, $"{difference:+#,0;-#,0}");
        resultText.Localize(
            GetLeagueText(
                playerLeague.nextAllocation switch { PlayerLeagueAllocation.UP => "goes_up", PlayerLeagueAllocation.DOWN => "goes_down", _ => "stays" }));
        UpdateTimer();
        StartRoutine(nameof(RevealResult), RevealResult(playerLeague));
    }

    /// <summary>Counts from the last place in the ranking down to the player's own place, and then shows the player's result.</summary>
    IEnumerator RevealResult(PlayerLeagueData playerLeague)
    {
        resultPanel.SetActive(false);
        var lastPlace = Math.Max(playerLeague.scores.Count, playerLeague.endPosition);
        HelperCore.TriggerAudio("league_drum_roll");
        for (var elapsedSeconds = 0f; elapsedSeconds < DrumRollSeconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            var progress = Ease.QuadInOut.GetProgress(elapsedSeconds / DrumRollSeconds);
            positionText.Content = $"{(int)MathF.Round(lastPlace + (playerLeague.endPosition - lastPlace) * progress)}";
            yield return null;
        }

        positionText.Content = $"{playerLeague.endPosition}";
        positionText.Object.LocalScale = new(1.5f);
        positionText.Object.TweenScale(Vector3.One, 0.4f, Ease.BackOut);
        HelperCore.TriggerAudio(
            playerLeague.nextAllocation switch { PlayerLeagueAllocation.UP => "league_up", PlayerLeagueAllocation.DOWN => "league_down", _ => "league_stay" });
        menu.hall.ShowWeekResult(playerLeague.nextAllocation);
        yield return new WaitSeconds(0.7f);
        resultPanel.SetActive(true);
        resultPanel.LocalScale = new(0.8f);
        resultPanel.TweenScale(Vector3.One, 0.3f, Ease.BackOut);
        rewardsGridView.DisableRewards();
        rewardsGridView.AnimateRewards();
    }

    void UpdateTimer()
    {
        var isScheduled = GameData.League.league.GetLeagueStatus(GameTimeController.GetServerCurrentTime()) == LeagueStatus.SCHEDULED;
        timerPainel.SetActive(isScheduled);
        collectButton.Object.Rect!.AnchoredPosition = new(-Theme.SpacingL, isScheduled ? 22 : 3);
        if (isScheduled)
            timerToNextLeague.SetTimer(GameData.League.league.startDate, UpdateTimer);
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
            var result = await GameData.League.PostLeagueCollectReward();
            if (!result.TryGetResponse(out var answer))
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
