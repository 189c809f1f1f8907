using Tests.Game.City;
using Vantor.League;

namespace Tests.Game.Season;

/// <summary>Tests collecting season rewards, and what happens at the end of a season.</summary>
public sealed class SeasonJourneyTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    SeasonPassMenu SeasonPage => World.Scenes.Find<SeasonPassMenu>()!;

    SeasonPassScrollView HouseView => SeasonPage.seasonPassScrollView;

    static PlayerSeasonPassData SeasonPass => Player.playerSeasonPass;

    void OpenSeasonPage()
    {
        CityPages.OpenPage(Vantor.CurrentSeason.SeasonPageName);
        WaitForPage(Vantor.CurrentSeason.SeasonPageName);
        RunUntil(() => !HouseView.IsLanternMoving);
    }

    /// <summary>Returns the room of the season's house that contains the reward of a level. A resident moves in when the player has collected it.</summary>
    SeasonRewardCardView GetRewardRoom(int level, bool isPremium = false) => HouseView.FindRewardRoom(level, isPremium)!;

    /// <summary>The number on the season button in the city, which counts the rewards that can be collected.</summary>
    static int BadgeNumber => int.Parse(World.Current.Scenes.Find<SeasonPassNotificationTrigger>()!.numberText!.Content, CultureInfo.InvariantCulture);

    static SeasonPassMilestone FindFirstUncollectedMilestone() => SeasonPass.GetAnyUncollectedMilestones(Vantor.CurrentSeason.SeasonOfPlayerPass!)[0];

    [Fact]
    public void Pressing_a_season_reward_twice_collects_it_once()
    {
        StartInCity();
        var initialBadgeNumber = BadgeNumber;
        OpenSeasonPage();

        // the free reward of this level can be collected, but the premium reward needs the season pass
        var milestone = FindFirstUncollectedMilestone();
        var room = GetRewardRoom(milestone.level);
        Assert.Equal(SeasonRewardCardView.State.CAN_COLLECT, room.currentState);
        Assert.Equal(SeasonRewardCardView.State.BLOCKED_BY_PREMIUM, GetRewardRoom(milestone.level, isPremium: true).currentState);

        // presses the free reward twice. Its gems must appear at the room, and a resident must move in
        var expectedGems = Player.playerWallet.Gems + milestone.reward!.value;
        Press(room);
        Press(room);
        RunUntilGemsAppearAt(room);
        RunUntil(() => room.currentState == SeasonRewardCardView.State.COLLECTED);
        Assert.True(room.resident.Object.IsActiveSelf);

        // the player must get the gems once
        RunUntil(() => Player.playerWallet.Gems == expectedGems);
        AssertSameCurrenciesOnServer();

        // the city and the page must both show later that the reward is collected
        RunSeconds(2);
        GoBackToCity();
        Assert.Equal(initialBadgeNumber - 1, BadgeNumber);
        OpenSeasonPage();
        Assert.Equal(SeasonRewardCardView.State.COLLECTED, GetRewardRoom(milestone.level).currentState);
    }

    /// <summary>Waits until flying gems are at a room. They fly from there to the player's balance.</summary>
    void RunUntilGemsAppearAt(SeasonRewardCardView room)
    {
        var roomX = room.giftObject.Rect!.WorldBounds.Centre.X;
        RunUntil(() => World.Scenes.FindAll<ParticlesBurstAndFollow>().Exists(gems => MathF.Abs(gems.Object.Position.X - roomX) < 2));
    }

    [Fact]
    public void Season_reward_is_shown_as_collected_although_its_response_was_lost()
    {
        StartInCity();
        OpenSeasonPage();
        var level = FindFirstUncollectedMilestone().level;
        var room = GetRewardRoom(level);

        // collects the reward, but loses the response. The game repeats its request, and shows an error after five lost responses
        FailNextRequests(5);
        Press(room);
        RunUntilPopupOpens(GenericErrorPopup.PageName);
        RunSeconds(1);
        GoBack();

        // the server has received the request, so the reward must be shown as collected
        RunUntil(() => room.currentState == SeasonRewardCardView.State.COLLECTED);
    }

    const string EndingSeasonId = "snowed_2040", NextSeasonId = "attic_2040";

    /// <summary>Two minutes before the season <see cref="EndingSeasonId"/> ends, and <see cref="NextSeasonId"/> begins.</summary>
    const string TimeBeforeSeasonEnd = "2040-03-01 09:58";

    [Fact]
    public void Season_end_while_its_page_is_open_shows_the_uncollected_rewards()
    {
        AdvanceClockTo(TimeBeforeSeasonEnd);
        StartInCity();
        ForgetSeenSeasonsExceptCurrent();
        OpenSeasonPage();
        Assert.Equal(EndingSeasonId, SeasonPass.id);
        ReturnToCityWithoutLeagueResult();

        // the player stays on the season page until the season ends
        OpenSeasonPage();
        CreateSeasonPinIfMissing();
        var gemsBefore = Player.playerWallet.Gems;
        var toolsBefore = Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL);

        // a popup in the city must show the uncollected rewards. A tap beside the popup must not close it
        CollectRewardsUntil(static () => Pages.IsTopPopup(Vantor.CurrentSeason.OldRewardsPopup));
        Assert.Equal(CityPages.Main, Pages.currentPage);
        Assert.Equal(NextSeasonId, SeasonPass.id);
        TapBesidePopup();
        Assert.Equal(Vantor.CurrentSeason.OldRewardsPopup, Pages.GetCurrentPopup());

        // when the player has visited the page of the new season, no popup may introduce this season
        CollectRewardsFor(seconds: 20);
        OpenSeasonPage();
        GoBack();
        CollectRewardsFor(seconds: 20);
        Assert.False(Pages.HasPopupOpen);

        AssertLastChanceOfferOpensAfterBuildingVisit();

        // the uncollected rewards contained at least 20 tools and 12 gems
        RunUntil(() => Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL) >= toolsBefore + 20 && Player.playerWallet.Gems >= gemsBefore + 12);
        Assert.Equal(ServerPlayer.playerWallet.Gems, Player.playerWallet.Gems);
        RunSeconds(1);

        // mystery boxes may have opened before or after the two popups, but never above them
        LookIntoOfferedBoxAndRefuseOffer();
        Assert.False(hasBoxCoveredPopup);

        AssertOldRelicsDoNotCount();
    }

    /// <summary>Creates the season's pin on the map, which <see cref="AssertOldRelicsDoNotCount"/> needs.</summary>
    static void CreateSeasonPinIfMissing()
    {
        var map = GameData.MapPins;
        if (map.GetPinOnMap("Season_winter") is null)
            map.mapController!.InitializePins();
    }

    void TapBesidePopup()
    {
        World.TapAt(World.Ui.ScreenSizeInPixels / 8);
        RunSeconds(1);
    }

    /// <summary>Lets the game announce the next season, which tests otherwise skip.</summary>
    static void ForgetSeenSeasonsExceptCurrent() => PlayerPrefs.SetObject<List<string>>("new_season_pass", [SeasonPass.id]);

    /// <summary>Checks that the last-chance offer doesn't open during eleven minutes in the city, but when the player returns from a building.</summary>
    void AssertLastChanceOfferOpensAfterBuildingVisit()
    {
        for (var minute = 0; minute < 11; minute++)
            CollectRewardsFor(seconds: 60);
        Assert.False(Pages.HasPopupOpen);

        EnterBuilding(BuildingType.CLEANING);
        RunSeconds(5);
        GoBack();
        CollectRewardsUntil(static () => Pages.IsTopPopup(Vantor.CurrentSeason.LastChancePopup));
    }

    /// <summary>Closes the season page. In the last minutes of a season, the page with the league's result must not open in the city.</summary>
    void ReturnToCityWithoutLeagueResult()
    {
        // the game queues the page while the player can't see it; it usually opens when the player is back in the city
        Send(new TriggerQueuedUIPage(LeaguePageNames.MainPage, canAccumulate: false));
        GoBackToCity();

        // now it must stay in the queue, because the season is about to end
        RunSteps(200);
        Assert.Equal(CityPages.Main, Pages.currentPage);

        // removes it from the queue, so that it doesn't open later in the test
        Send(new TriggerCancelQueuedUIPage(LeaguePageNames.MainPage));
    }

    /// <summary>In the open last-chance offer, looks at the contents of the mystery box, and then refuses the offer.</summary>
    void LookIntoOfferedBoxAndRefuseOffer()
    {
        Press("what is in it");
        RunUntilPopupOpens(MysteryBoxInfoView.POPUP_MYSTERY_BOX_INFO);
        RunSeconds(1);
        GoBack();
        RunUntilPopupOpens(Vantor.CurrentSeason.LastChancePopup);
        RunSeconds(1);

        // the Escape key refuses the offer, which needs a confirmation
        GoBack();
        RunUntilPopupOpens(Vantor.CurrentSeason.LastChanceConfirmation);
        RunSeconds(1);
        Press(World.Scenes.FindObject("season_last_chance_over")!.Find("yes")!.Get<Button>()!);
        CollectAllRewards();
    }

    /// <summary>Collects rewards until nothing has been open above the city for two seconds.</summary>
    void CollectAllRewards()
    {
        var stepsInCity = 0;
        CollectRewardsUntil(() =>
        {
            var isNothingOpen = IsCityIdle && !IsBoxOpen;
            stepsInCity = isNothingOpen ? stepsInCity + 1 : 0;
            return stepsInCity > 2 * GameTime.StepsPerSecond;
        });
    }

    /// <summary>Checks that relics of the old season don't count for the new season.</summary>
    void AssertOldRelicsDoNotCount()
    {
        // marks all relics of the old season as found
        var oldSeason = Vantor.CurrentSeason.AllSeasonsSettings.GetSeasonPassById(EndingSeasonId)!;
        foreach (var relic in oldSeason.relicItems)
            GameData.Catalog.catalogSaveDataDictionary[relic.itemConfigId] = new() { itemConfigId = relic.itemConfigId };

        // the season's pin on the map counts the found relics of the new season
        var map = GameData.MapPins;
        map.mapController!.RefreshPins();
        var foundRelicCount = map.GetPinOnMap("Season_winter")!.gameplayPinSaveData.countValue;
        Assert.Equal(0, foundRelicCount);

        // without points, the first rewards of the new season stay locked
        OpenSeasonPage();
        AssertFirstRewardsAreLocked();
    }

    void AssertFirstRewardsAreLocked()
    {
        for (var level = 1; level <= 3; level++)
            Assert.Equal(SeasonRewardCardView.State.BLOCKED, GetRewardRoom(level).currentState);
    }

    void CollectRewardsFor(int seconds)
    {
        var remainingSteps = seconds * GameTime.StepsPerSecond;
        CollectRewardsUntil(() => remainingSteps-- <= 0); // only counts the steps
    }

    /// <summary>Lets the game run until a condition is met. Meanwhile presses all buttons that continue after a reward.</summary>
    void CollectRewardsUntil(Func<bool> isDone) => RunUntil(() =>
    {
        foreach (var buttonName in (string[])["continue", "season_left_thanks"])
        {
            var button = World.Scenes.FindObject(buttonName)?.Get<Button>();
            if (button is { CanBeTapped: true })
                Press(button);
        }

        return isDone();
    });

    /// <summary>True if a mystery box has opened above one of the season's popups, which must never happen.</summary>
    bool hasBoxCoveredPopup;

    bool IsBoxOpen => World.Scenes.Find<RewardsView>() is { rewardViewTransition.hasEntered: true };

    protected override void OnStepWhileWaiting()
    {
        var isSeasonPopupOpen = Pages.GetCurrentPopup() is Vantor.CurrentSeason.OldRewardsPopup or Vantor.CurrentSeason.LastChancePopup;
        if (isSeasonPopupOpen && IsBoxOpen)
            hasBoxCoveredPopup = true;
    }

    [Fact]
    public void Season_pass_popup_closes_when_the_season_ends()
    {
        AdvanceClockTo(TimeBeforeSeasonEnd);
        StartInCity();

        // opens the popup that sells the season pass
        OpenSeasonPage();
        Press(SeasonPage.premiumButton.GetInBranch<Button>()!);
        RunUntilPopupOpens(Vantor.CurrentSeason.PremiumPopup);

        // when the next season begins, the game returns to the city, where the popup must not be open any more
        RunUntil(static () => SeasonPass.id == NextSeasonId && Pages.currentPage == CityPages.Main);
        RunSeconds(0.5f);
        Assert.NotEqual(Vantor.CurrentSeason.PremiumPopup, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Season_pass_popup_does_not_promise_a_skin_already_owned()
    {
        StartInCity();
        Assert.True(IsSkinPromised());

        // gives the player the season's skin, after which the popup must not show it any more
        var ownedSkins = Player.playerSkins.unlocked;
        Player.playerSkins.unlocked = [.. ownedSkins, new() { skinConfigId = Vantor.CurrentSeason.SeasonOfPlayerPass!.skinId }];
        Assert.False(IsSkinPromised());

        // each test ends with a comparison of game and server, which doesn't know this skin
        Player.playerSkins.unlocked = ownedSkins;

        bool IsSkinPromised()
        {
            // opens the popup that sells the season pass
            Send(new TriggerOpenPopup(Vantor.CurrentSeason.PremiumPopup));
            RunSeconds(1);

            // the first of the small icons stands for the season's skin
            var popup = World.Scenes.FindObject("golden rooms")!.Get<UISeasonPass>()!;
            var skinIcon = popup.sidePremiumIcons[0];
            var isSkinVisible = skinIcon.Object.IsActiveInHierarchy;

            // closes the popup
            GoBack();
            RunSeconds(1);
            return isSkinVisible;
        }
    }

    [Fact]
    public void Uncollected_season_rewards_are_shown_even_after_a_whole_missed_season()
    {
        // the player only looks in for a moment in the next season, and returns when that season has ended, too
        AdvanceClockTo("2040-02-25 14:00");
        StartInCity();
        StayAway(days: 8);
        StayAway(days: 68);

        // removes the player's mystery boxes, because they would open before the popup with the uncollected rewards
        Player.mysteryboxData.Clear();
        RunUntilPopupOpens(Vantor.CurrentSeason.OldRewardsPopup);
        RunSeconds(1);

        // this is the season after the missed one
        Assert.Equal("wind_2040", SeasonPass.id);

        // closes the popup
        Press("season_left_thanks");
        RunUntil(static () => IsCityIdle);

        void StayAway(int days)
        {
            World.SetFocus(false);
            Clock.Advance(TimeSpan.FromDays(days));
            World.SetFocus(true);
            RunUntilCityLoaded();
        }
    }

    [Fact]
    public void Popup_panel_has_room_for_all_uncollected_rewards_of_a_season()
    {
        StartInCity();

        // the player has left behind 29 free rewards and 30 premium rewards
        SeasonPass.oldSeason = new()
        {
            id = SeasonPass.id,
            missingRewards = [.. Enumerable.Range(1, 29)],
            missingPremium = [.. Enumerable.Range(1, 30)],
        };

        // opens the popup with these rewards, and waits until the player can close it
        Send(new TriggerOpenPopup(Vantor.CurrentSeason.OldRewardsPopup));
        var popup = World.Scenes.FindObject("left behind")!;
        RunUntil(() => popup.Find("season_left_thanks")!.Get<Button>()!.CanBeTapped);
        RunSeconds(1);

        // each reward must lie completely inside the panel
        var panelBounds = popup.Find("panel")!.Rect!.WorldBounds;
        foreach (var reward in popup.GetInBranch<RewardRow>()!.Object.Children)
        {
            var rewardBounds = reward.Rect!.WorldBounds;
            var visibleBounds = rewardBounds.Intersect(panelBounds);
            Assert.Equal(rewardBounds, visibleBounds);
        }
    }

    [Fact]
    public void New_season_starts_without_points_after_half_a_year_of_absence()
    {
        StartInCity();
        var oldSeason = Vantor.CurrentSeason.SeasonOfPlayerPass!;
        var toolsBefore = Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL);
        SpendTimeInBackground(TimeSpan.FromDays(183));

        // another season must have begun, which has another house; the player has no points and no rewards yet
        Assert.NotEqual(oldSeason.houseId, Vantor.CurrentSeason.SeasonOfPlayerPass!.houseId);
        Assert.Equal(0, SeasonPass.points);
        Assert.Empty(SeasonPass.rewardsCollected);

        OpenSeasonPage();
        AssertFirstRewardsAreLocked();

        // a popup in the city has given the player the uncollected rewards of the old season, among them 20 tools. None may be left
        var serverPlayer = ServerPlayer;
        Assert.Equal(toolsBefore + 20, serverPlayer.playerWallet.GetAmountMaterial(CurrencyType.TOOL));
        Assert.Null(serverPlayer.playerSeasonPass.oldSeason);
        Assert.Null(SeasonPass.oldSeason);
    }
}
