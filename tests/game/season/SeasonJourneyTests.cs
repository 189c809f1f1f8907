using Tests.Game.City;
using Tests.Game.Net;
using Vantor.League;

namespace Tests.Game.Season;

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

    SeasonRewardCardView GetRoom(int level, bool isPremium = false) => HouseView.FindRewardRoom(level, isPremium)!;

    static int BadgeNumber => int.Parse(World.Current.Scenes.Find<SeasonPassNotificationTrigger>()!.numberText!.Content, CultureInfo.InvariantCulture);

    [Fact]
    public void Pressing_a_season_reward_twice_collects_it_once()
    {
        StartInCity();
        var waiting = BadgeNumber;
        OpenSeasonPage();
        var first = SeasonPass.GetAnyUncollectedMilestones(Vantor.CurrentSeason.SeasonOfPlayerPass!)[0];
        var room = GetRoom(first.level);
        Assert.Equal(SeasonRewardCardView.State.CAN_COLLECT, room.currentState);
        Assert.Equal(SeasonRewardCardView.State.BLOCKED_BY_PREMIUM, GetRoom(first.level, isPremium: true).currentState);
        var gems = Player.playerWallet.Gems;
        Press(room);
        Press(room);
        var from = room.giftObject.Rect!.WorldBounds.Centre.X;
        RunUntil(() => World.Scenes.FindAll<ParticlesBurstAndFollow>().Exists(gain => MathF.Abs(gain.Object.Position.X - from) < 2));
        RunUntil(() => room.currentState == SeasonRewardCardView.State.COLLECTED);
        Assert.True(room.resident.Object.IsActiveSelf);
        RunUntil(() => Player.playerWallet.Gems == gems + first.reward!.value);
        AssertSameCurrenciesOnServer();

        RunSeconds(2);
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.Equal(waiting - 1, BadgeNumber);
        OpenSeasonPage();
        Assert.Equal(SeasonRewardCardView.State.COLLECTED, GetRoom(first.level).currentState);
    }

    [Fact]
    public void Season_reward_is_shown_as_collected_although_its_response_was_lost()
    {
        StartInCity();
        OpenSeasonPage();
        var room = GetRoom(SeasonPass.GetAnyUncollectedMilestones(Vantor.CurrentSeason.SeasonOfPlayerPass!)[0].level);
        for (var attempt = 0; attempt < 5; attempt++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        Press(room);
        RunUntilPopupOpens(GenericErrorPopup.PageName);
        RunSeconds(1);
        GoBack();
        RunUntil(() => room.currentState == SeasonRewardCardView.State.COLLECTED);
    }

    [Fact]
    public void Season_end_while_its_page_is_open_shows_the_uncollected_rewards()
    {
        AdvanceClockTo("2040-03-01 09:58");
        StartInCity();
        PlayerPrefs.SetObject<List<string>>("new_season_pass", [SeasonPass.id]);
        OpenSeasonPage();
        Assert.Equal("snowed_2040", SeasonPass.id);

        // requests the page with the league's result, which must not open by itself in the last minutes of a season
        Send(new TriggerQueuedUIPage(LeaguePageNames.MainPage, canAccumulate: false));
        GoBack();
        RunUntil(static () => IsCityIdle);
        RunSteps(200);
        Assert.Equal(CityPages.Main, Pages.currentPage);
        Send(new TriggerCancelQueuedUIPage(LeaguePageNames.MainPage));
        OpenSeasonPage();
        var map = GameData.MapPins;
        if (map.GetPinOnMap("Season_winter") is null)
            map.mapController!.InitializePins();
        var gems = Player.playerWallet.Gems;
        var tools = Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL);

        // Waits for the popup with the old season's uncollected rewards. Mystery boxes may open before or after it, but never above it.
        ThankUntil(static () => Pages.IsTopPopup(Vantor.CurrentSeason.OldRewardsPopup));
        Assert.Equal(CityPages.Main, Pages.currentPage);
        Assert.Equal("attic_2040", SeasonPass.id);

        // taps beside the popup, which must not close it
        World.Tap(new(World.Ui.ScreenSizeInPixels / 8, 0));
        RunSeconds(1);
        Assert.Equal(Vantor.CurrentSeason.OldRewardsPopup, Pages.GetCurrentPopup());

        // visits the page of the new season; after that, no popup may introduce the season
        ThankUntil(CreatePause(20));
        OpenSeasonPage();
        GoBack();
        ThankUntil(CreatePause(20));
        Assert.False(Pages.HasPopupOpen);

        // waits for eleven minutes without another page, in which the last-chance offer must not open; it opens on the next return to the city
        for (var minute = 0; minute < 11; minute++)
            ThankUntil(CreatePause(60));
        Assert.False(Pages.HasPopupOpen);
        HelperCity.GoDirectlyTo(BuildingType.CLEANING, true, true);
        RunSeconds(5);
        GoBack();
        ThankUntil(static () => Pages.IsTopPopup(Vantor.CurrentSeason.LastChancePopup));
        RunUntil(() => Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL) >= tools + 20 && Player.playerWallet.Gems >= gems + 12);
        Assert.Equal(ServerPlayer.playerWallet.Gems, Player.playerWallet.Gems);
        RunSeconds(1);

        // looks at the contents of the offered mystery box before the purchase, and returns to the offer
        Press(World.Scenes.FindObject("what is in it")!.GetInBranch<Button>()!);
        RunUntilPopupOpens(MysteryBoxInfoView.POPUP_MYSTERY_BOX_INFO);
        RunSeconds(1);
        GoBack();
        RunUntil(static () => Pages.IsTopPopup(Vantor.CurrentSeason.LastChancePopup));
        RunSeconds(1);

        // gives up the offer with the Escape key, which needs a confirmation
        GoBack();
        RunUntil(static () => Pages.IsTopPopup(Vantor.CurrentSeason.LastChanceConfirmation));
        RunSeconds(1);
        Press(World.Scenes.FindObject("season_last_chance_over")!.Find("yes")!.Get<Button>()!);
        var quiet = 0;
        ThankUntil(() => (quiet = IsCityIdle && !IsBoxOpen ? quiet + 1 : 0) > 120);
        Assert.False(hasBoxCoveredPopup);

        // adds all relics of the old season to the album, which must not count for the new season
        foreach (var relic in Vantor.CurrentSeason.AllSeasonsSettings.GetSeasonPassById("snowed_2040")!.relicItems)
            GameData.Catalog.catalogSaveDataDictionary[relic.itemConfigId] = new() { itemConfigId = relic.itemConfigId };
        map.mapController!.RefreshPins();
        Assert.Equal(0, map.GetPinOnMap("Season_winter")!.gameplayPinSaveData.countValue);
        OpenSeasonPage();
        Assert.All(Enumerable.Range(1, 3), level => Assert.Equal(SeasonRewardCardView.State.BLOCKED, GetRoom(level).currentState));

        static Func<bool> CreatePause(int seconds)
        {
            var steps = seconds * GameTime.StepsPerSecond;
            return () => steps-- <= 0;
        }

        void ThankUntil(Func<bool> isDone) => RunUntil(() =>
        {
            foreach (var name in (string[])["continue", "season_left_thanks"])
                if (World.Scenes.FindObject(name)?.Get<Button>() is { CanBeTapped: true } next)
                    Press(next);
            return isDone();
        });
    }

    /// <summary>True if a mystery box has opened above one of the season's popups, which must never happen.</summary>
    bool hasBoxCoveredPopup;

    bool IsBoxOpen => World.Scenes.Find<RewardsView>() is { rewardViewTransition.hasEntered: true };

    protected override void OnStepWhileWaiting() =>
        hasBoxCoveredPopup |= IsBoxOpen && Pages.GetCurrentPopup() is Vantor.CurrentSeason.OldRewardsPopup or Vantor.CurrentSeason.LastChancePopup;

    [Fact]
    public void Season_pass_popup_closes_when_the_season_ends()
    {
        AdvanceClockTo("2040-03-01 09:58");
        StartInCity();
        OpenSeasonPage();
        Press(SeasonPage.premiumButton.GetInBranch<Button>()!);
        RunUntil(static () => Pages.IsTopPopup(Vantor.CurrentSeason.PremiumPopup));
        RunUntil(static () => SeasonPass.id == "attic_2040" && Pages.currentPage == CityPages.Main);
        RunSeconds(0.5f);
        Assert.NotEqual(Vantor.CurrentSeason.PremiumPopup, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Season_pass_popup_does_not_promise_a_skin_already_owned()
    {
        StartInCity();
        AssertSkinIsPromised(true);
        var ownedSkins = Player.playerSkins.unlocked;
        Player.playerSkins.unlocked = [.. ownedSkins, new() { skinConfigId = Vantor.CurrentSeason.SeasonOfPlayerPass!.skinId }];
        AssertSkinIsPromised(false);
        Player.playerSkins.unlocked = ownedSkins;

        void AssertSkinIsPromised(bool isPromised)
        {
            Send(new TriggerOpenPopup(Vantor.CurrentSeason.PremiumPopup));
            RunSeconds(1);
            Assert.Equal(isPromised, World.Scenes.FindObject("golden rooms")!.Get<UISeasonPass>()!.sidePremiumIcons[0].Object.IsActiveInHierarchy);
            GoBack();
            RunSeconds(1);
        }
    }

    [Fact]
    public void Uncollected_season_rewards_are_shown_even_after_a_whole_missed_season()
    {
        AdvanceClockTo("2040-02-25 14:00");
        StartInCity();

        // leaves the game twice before the last-chance offer opens: for 8 days, and for 68 days
        foreach (var days in (int[])[8, 68])
        {
            World.SetFocus(false);
            Clock.Advance(TimeSpan.FromDays(days));
            World.SetFocus(true);
            RunUntilCityLoaded();
        }

        Player.mysteryboxData.Clear();
        RunUntil(static () => Pages.IsTopPopup(Vantor.CurrentSeason.OldRewardsPopup));
        RunSeconds(1);
        Assert.Equal("wind_2040", SeasonPass.id);
        Press(World.Scenes.FindObject("season_left_thanks")!.Get<Button>()!);
        RunUntil(static () => IsCityIdle);
    }

    [Fact]
    public void Popup_panel_has_room_for_all_uncollected_rewards_of_a_season()
    {
        StartInCity();
        SeasonPass.oldSeason = new()
        {
            id = SeasonPass.id,
            missingRewards = [.. Enumerable.Range(1, 29)],
            missingPremium = [.. Enumerable.Range(1, 30)],
        };
        Send(new TriggerOpenPopup(Vantor.CurrentSeason.OldRewardsPopup));
        var popup = World.Scenes.FindObject("left behind")!;
        RunUntil(() => popup.Find("season_left_thanks")!.Get<Button>()!.CanBeTapped);
        RunSeconds(1);
        var panel = popup.Find("panel")!.Rect!.WorldBounds;
        Assert.All(popup.GetInBranch<RewardRow>()!.Object.Children,
            gift => Assert.Equal(gift.Rect!.WorldBounds, gift.Rect.WorldBounds.Intersect(panel)));
    }

    [Fact]
    public void New_season_starts_without_points_after_half_a_year_of_absence()
    {
        StartInCity();
        var old = Vantor.CurrentSeason.SeasonOfPlayerPass!;
        SpendTimeInBackground(TimeSpan.FromDays(183));
        Assert.NotEqual(old.houseId, Vantor.CurrentSeason.SeasonOfPlayerPass!.houseId);
        Assert.Equal(0, SeasonPass.points);
        Assert.Empty(SeasonPass.rewardsCollected);
        OpenSeasonPage();
        Assert.All(Enumerable.Range(1, 3), level => Assert.Equal(SeasonRewardCardView.State.BLOCKED, GetRoom(level).currentState));
        Assert.Equal(SeasonPass.oldSeason?.id, ServerPlayer.playerSeasonPass.oldSeason?.id);
    }
}
