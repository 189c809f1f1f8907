using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>The part of the league page with the player's result of the week: the place in the ranking, the next division and the rewards.</summary>
public sealed class RewardsMenuView : Component
{
    const float DrumRollSeconds = 2.2f, PanelHeight = 144, ResultTextWidth = 310, ResultTextHeight = 44, NetworthTextWidth = 250, NetworthTextHeight = 40;

    /// <summary>The button's height above the middle of the panel: while the countdown is below the button, and without the countdown.</summary>
    const float ButtonYAboveCountdown = 28, ButtonYWithoutCountdown = 3;

    Text positionText = null!, resultText = null!, networthText = null!;
    Image medal = null!;
    UIDivisionLeague divisionLeague = null!;
    RewardsGridView rewardsGridView = null!;
    SceneObject placeBoard = null!, resultPanel = null!, timerPainel = null!;
    TimerUI timerToNextLeague = null!;
    ButtonUI collectButton = null!;
    Confetti confetti = null!;
    LeagueMenuController menu = null!;
    bool isCollecting;

    public static RewardsMenuView Build(SceneObject page, LeagueMenuController menu)
    {
        var root = page.AddChild("result").FillParent();
        return root.Add<RewardsMenuView>(view =>
        {
            view.menu = menu;
            view.confetti = root.AddChild("confetti").PinAt(Anchor.Centre, size: new(10)).Add<Confetti>();
            view.BuildPlaceBoard(root);
            view.BuildPanel(root);
        });
    }

    /// <summary>Builds the board with the player's place in the ranking, in large digits. It hangs on two ropes, above the heads of the guests.</summary>
    void BuildPlaceBoard(SceneObject root)
    {
        var boardSize = new Vector2(480, 84);
        placeBoard = root.AddChild("place").PinAt(Anchor.Top, boardSize, offset: new(0, -RoomHeaderFactory.HeaderDistanceFromTop));
        placeBoard.Add<TallWindowShift>(static board => board.Enlargement = 1.8f);
        AddRope(placeBoard, distanceFromMiddle: -190);
        AddRope(placeBoard, distanceFromMiddle: 190);
        var board = placeBoard.AddChild("wood").FillParent();
        board.Add<CachedUiLayer>();
        board.AddBackground(WoodStyle);

        // the title is to the left of the number
        const float titleWidth = 320, titleHeight = 40, numberWidth = 116, numberHeight = 76;
        var title = board.AddText(GetLeagueText("your_place"), Theme.TextOnPicture with { FontSize = 20, MinFontSize = 14, Wraps = false });
        title.PinAt(Anchor.Left, size: new(titleWidth, titleHeight), offset: new(Theme.SpacingM, 0));

        positionText = board.AddEmptyText(Theme.CreateTextOnColour(62, Theme.OrangeEdge) with { Wraps = false, OutlineWidth = 5 });
        positionText.PinAt(Anchor.Right, size: new(numberWidth, numberHeight), offset: new(-Theme.SpacingM, 0));

        // the medal is larger than the board, and replaces the number
        const float medalSize = 124;
        medal = placeBoard.AddEmptyPicture(medalSize);
        medal.PinAt(Anchor.Right, size: new(medalSize), offset: new(-Theme.SpacingS, -Theme.SpacingS));
    }

    /// <summary>Adds a rope that leads from the upper edge of the board out of the screen.</summary>
    static void AddRope(SceneObject board, float distanceFromMiddle)
    {
        const float width = 6, length = 300;
        var rope = board.AddChild("rope").PinAt(Anchor.Top, size: new(width, length), offset: new(distanceFromMiddle, length));
        rope.AddBackground(new() { FillColour = Colour.FromHex("D8BE93") });
    }

    /// <summary>Lets the board with the player's place come down from above the screen.</summary>
    void LowerPlaceBoard()
    {
        const float hiddenY = 200;
        var rect = placeBoard.Rect!;
        placeBoard.TweenValue(static () => hiddenY, -RoomHeaderFactory.HeaderDistanceFromTop, y => rect.AnchoredPosition = new(0, y), 0.5f, Ease.BackOut);
    }

    /// <summary>Builds the panel with the result. From left to right, it shows the next division, the rewards, and the button to collect them.</summary>
    void BuildPanel(SceneObject root)
    {
        const float panelWidth = 900;
        resultPanel = root.AddChild("panel").PinAt(Anchor.Bottom, size: new(panelWidth, PanelHeight), offset: new(0, Theme.SpacingM));
        resultPanel.Add<CachedUiLayer>();
        resultPanel.Add<TallWindowShift>(static panel => panel.Enlargement = 1.35f);
        resultPanel.AddBackground(Theme.Panel);

        BuildDivision(resultPanel);
        BuildRewards(resultPanel);
        BuildCollectButton(resultPanel);
        BuildTimer(resultPanel);
    }

    /// <summary>Adds the area for the rewards, a little to the right of the panel's centre.</summary>
    void BuildRewards(SceneObject panel)
    {
        const float width = 200, height = 96;
        var area = panel.AddChild("prizes").PinAt(Anchor.Centre, size: new(width, height), offset: new(94, 8));
        rewardsGridView = area.AddRewardsGrid();
        rewardsGridView.FillParent();
    }

    void BuildCollectButton(SceneObject panel)
    {
        const float width = 220, height = 64;
        collectButton = panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"),
            () => CollectRewards().Forget(), width, height, name: "collect prizes").PressOnEnterKey();
        collectButton.PinAt(Anchor.Right, size: new(width, height), offset: new(-Theme.SpacingL, ButtonYAboveCountdown));
    }

    /// <summary>Adds the emblem of the player's next division. Beside it are the result, the division's name, and the net worth that it gives.</summary>
    void BuildDivision(SceneObject panel)
    {
        const float emblemX = Theme.SpacingL, emblemSize = 106;
        var emblem = panel.AddEmptyPicture(emblemSize);
        emblem.PinAt(Anchor.Left, size: new(emblemSize), offset: new(emblemX, 6));

        // the texts are beside the emblem, one below the other
        const float textX = emblemX + emblemSize + Theme.SpacingM, resultTop = 8, nameWidth = 300, nameHeight = 28;
        resultText = panel.AddEmptyText(Theme.Heading with { FontSize = 26, MinFontSize = 14 });
        resultText.PinAt(Anchor.TopLeft, size: new(ResultTextWidth, ResultTextHeight), offset: new(textX, -resultTop));
        var name = panel.AddEmptyText(Theme.Body with { Weight = FontWeight.Bold, MinFontSize = 12 });
        name.PinAt(Anchor.Left, size: new(nameWidth, nameHeight), offset: new(textX, -2));
        BuildNetworthText(panel, textX);

        divisionLeague = panel.Add<UIDivisionLeague>(division =>
        {
            division.divisionIcon = emblem;
            division.divisionNameText = name;
        });
    }

    /// <summary>Adds the text about the net worth to the lower edge of the panel, with an icon at its left.</summary>
    void BuildNetworthText(SceneObject panel, float iconX)
    {
        const float iconSize = 28, iconY = 12, spaceAfterIcon = 6;
        panel.AddIcon("net_worth", iconSize).PinAt(Anchor.BottomLeft, size: new(iconSize), offset: new(iconX, iconY));

        // the text is higher than the icon, but has its middle at the same height
        const float textY = iconY - (NetworthTextHeight - iconSize) / 2;
        var textX = iconX + iconSize + spaceAfterIcon;
        networthText = panel.AddEmptyText(Theme.Body with { FontSize = 15, MinFontSize = 11 });
        networthText.PinAt(Anchor.BottomLeft, size: new(NetworthTextWidth, NetworthTextHeight), offset: new(textX, textY));
    }

    /// <summary>Adds the countdown to the next league.</summary>
    void BuildTimer(SceneObject panel)
    {
        const float width = 240, height = 52, titleHeight = 18, timerWidth = 150, timerHeight = 30;
        timerPainel = panel.AddChild("next").PinAt(Anchor.BottomRight, size: new(width, height), offset: new(-Theme.SpacingM, Theme.SpacingXS));
        var title = timerPainel.AddText(GetLeagueText("next_league_in"), Theme.Note with { Align = TextAlign.Centre });
        title.PinAt(Anchor.Top, size: new(width, titleHeight));
        timerToNextLeague = timerPainel.AddTimer(timerWidth);
        timerToNextLeague.PinAt(Anchor.Bottom, size: new(timerWidth, timerHeight));

        // the countdown also runs during the drum roll, while its panel is still hidden
        timerToNextLeague.stopOnDisable = false;
    }

    public void OnEnterPage()
    {
        var playerLeague = GameData.League.playerLeague;
        if (playerLeague is null)
            return;

        World.GetSingleton<ResultHolder>().CurrentView = this;

        // the hall still shows the items with which the player took part, but no longer this week's bonus
        menu.ShowOwnHall();
        menu.hall.ShowItems(GameData.League.playerLeagueScore?.items ?? [], hasBonus: static _ => false, isAnimated: false);
        SetCollecting(false);
        ShowRewards(playerLeague.rewards);
        ShowNextDivision(playerLeague.GetNextDivision());

        var resultKey = playerLeague.nextAllocation switch
        {
            PlayerLeagueAllocation.UP => "goes_up",
            PlayerLeagueAllocation.DOWN => "goes_down",
            _ => "stays",
        };
        resultText.Localize(GetLeagueText(resultKey));
        UpdateTimer();
        StartRoutine(nameof(RevealResult), RevealResult(playerLeague));
    }

    /// <summary>Shows the rewards. If there are none, the button says "continue" instead of "collect".</summary>
    void ShowRewards(List<RewardValueDataWithString> rewards)
    {
        rewardsGridView.FillRewards([.. rewards]);
        var hasRewards = rewards.Count > 0;
        collectButton.textButton!.Localize(hasRewards ? new(TextTables.Common, "collect") : new(TextTables.Rewards, "continue"));

        // without rewards, the texts at the left are wider, because they can use the free space
        var extraTextWidth = hasRewards ? 0 : 180;
        resultText.Rect.SizeDelta = new(ResultTextWidth + extraTextWidth, ResultTextHeight);
        networthText.Rect.SizeDelta = new(NetworthTextWidth + extraTextWidth, NetworthTextHeight);
    }

    /// <summary>Shows the division in which the player starts next week, and how much the net worth that it gives the player changes.</summary>
    void ShowNextDivision(DivisionData? division)
    {
        divisionLeague.Fill(division);
        var newNetworth = division?.networth ?? 0;
        var difference = newNetworth - GameData.PlayerStatus.leagueNetWorth;
        var textFormat = StringTables.Get(TextTables.League, difference == 0 ? "worth_stays" : "worth_changes");
        networthText.Content = TextFormat.FillPlaceholders(textFormat, newNetworth, $"{difference:+#,0;-#,0}");
    }

    /// <summary>Counts from one end of the ranking to the player's own place, and then shows the player's result.</summary>
    IEnumerator RevealResult(PlayerLeagueData playerLeague)
    {
        resultPanel.SetActive(false);
        medal.Object.SetActive(false);
        positionText.Object.SetActive(true);
        LowerPlaceBoard();
        var lastPlace = Math.Max(playerLeague.scores.Count, playerLeague.endPosition);

        // a place near the end of the ranking is counted from the first one, so that the number always changes
        var isInLowerHalf = playerLeague.endPosition > lastPlace / 2;
        yield return CountPlaces(startPlace: isInLowerHalf ? 1 : lastPlace, playerLeague.endPosition);

        if (playerLeague.endPosition == 1)
        {
            confetti.Play();
            yield return menu.hall.CelebrateFirstPlace();
        }

        // the hall shows with an animation whether the player goes up or down
        HelperCore.TriggerAudio(GetResultSound(playerLeague.nextAllocation));
        menu.hall.ShowWeekResult(playerLeague.nextAllocation);

        // for the first place, confetti is already falling
        if (playerLeague.nextAllocation == PlayerLeagueAllocation.UP && playerLeague.endPosition != 1)
            confetti.Play();
        yield return new WaitSeconds(0.7f);

        // the panel with the next division and the rewards comes last
        rewardsGridView.DisableRewards();
        yield return MovePanelIn();

        // reveals the rewards one after another
        rewardsGridView.AnimateRewards(delaySeconds: 0.1f);
    }

    /// <summary>Moves the panel with the result into the screen, from below its lower edge.</summary>
    Tween MovePanelIn()
    {
        var rect = resultPanel.Rect!;
        resultPanel.SetActive(true);

        // the panel is enlarged in a tall window
        var hiddenY = -PanelHeight * resultPanel.LocalScale.Y;
        const float visibleY = Theme.SpacingM;
        return resultPanel.TweenValue(() => hiddenY, visibleY, y => rect.AnchoredPosition = new(0, y), 0.4f, Ease.BackOut);
    }

    IEnumerator CountPlaces(int startPlace, int ownPlace)
    {
        HelperCore.TriggerAudio("league_drum_roll");
        for (var elapsedSeconds = 0f; elapsedSeconds < DrumRollSeconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            var progress = Ease.QuadInOut.GetProgress(elapsedSeconds / DrumRollSeconds);
            var shownPlace = startPlace + (ownPlace - startPlace) * progress;
            positionText.Content = $"{(int)MathF.Round(shownPlace)}";
            yield return null;
        }

        ShowOwnPlace(ownPlace);
    }

    /// <summary>Shows the player's place, or its medal if there is one. It appears large, and shrinks to its normal size.</summary>
    void ShowOwnPlace(int ownPlace)
    {
        positionText.Content = $"{ownPlace}";
        medal.Picture = PlayerLeagueRankingItemView.GetMedal(ownPlace);
        var hasMedal = medal.Picture is not null;
        medal.Object.SetActive(hasMedal);
        positionText.Object.SetActive(!hasMedal);

        var placeObject = hasMedal ? medal.Object : positionText.Object;
        placeObject.LocalScale = new(1.5f);
        placeObject.TweenScale(Vector3.One, 0.4f, Ease.BackOut);
    }

    /// <summary>Lets the rewards fly from their cells to the top bar, and the additional net worth from the emblem of the division that gives it.</summary>
    void SetRewardStartPositions()
    {
        var start = new TriggerRewardStartCards(rewardsGridView.activeRewardValueCells);
        start.cards[CurrencyType.NET_WORTH] = divisionLeague.divisionIcon!.Object;
        Send(start);
    }

    static string GetResultSound(PlayerLeagueAllocation allocation) => allocation switch
    {
        PlayerLeagueAllocation.UP => "league_up",
        PlayerLeagueAllocation.DOWN => "league_down",
        _ => "league_stay",
    };

    /// <summary>Shows the countdown to the next league only until that league has started.</summary>
    void UpdateTimer()
    {
        var isScheduled = GameData.League.league.GetLeagueStatus(GameTimeController.GetServerCurrentTime()) == LeagueStatus.SCHEDULED;
        timerPainel.SetActive(isScheduled);
        if (isScheduled)
            timerToNextLeague.SetTimer(GameData.League.league.startDate, callback: UpdateTimer);

        var buttonY = isScheduled ? ButtonYAboveCountdown : ButtonYWithoutCountdown;
        collectButton.Object.Rect!.AnchoredPosition = new(-Theme.SpacingL, buttonY);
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

        var response = await RequestRewards();
        if (response is null)
            return;

        // waits until the player has opened all mystery boxes, and then until the rewards have flown to the top bar
        if (response.HasMysteryBox())
            await new WaitForEvent<OnAllMysteryBoxClose>().Task;
        var hasRewards = rewardsGridView.activeRewardValueCells.Count > 0;
        if (hasRewards)
            await HelperCore.WaitForParticlesTask(UILoadingScreen.LoadingScreenType.INVISIBLE);

        if (!IsDestroyed)
            menu.CloseLeague();
    }

    /// <summary>Collects the rewards, and disables the button. If the request fails, enables the button again and returns null.</summary>
    async Task<PlayerLeagueResponseBase?> RequestRewards()
    {
        SetCollecting(true);
        SetRewardStartPositions();
        PlayerLeagueResponseBase? response = null;
        try
        {
            var result = await GameData.League.PostLeagueCollectReward();
            result.TryGetResponse(out response);
        }
        finally
        {
            if (response is null)
                SetCollecting(false);
        }

        return response;
    }

    /// <summary>Holds the view that shows a result. It exists until the player has left the league.</summary>
    sealed class ResultHolder
    {
        public RewardsMenuView? CurrentView;
    }

    /// <summary>Keeps other windows from opening over the result, and while the player returns to the city.</summary>
    sealed class LeagueResultPopupBlocker : IPopupBlocker
    {
        public bool IsActive => World.Current.GetSingleton<ResultHolder>().CurrentView is { IsDestroyed: false };
    }
}
