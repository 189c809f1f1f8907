using Tests.Game.City;

namespace Tests.Game.Season;

/// <summary>Tests the popup that introduces a new season, the rewards for season points, and the way to the season's pin on the map.</summary>
public sealed class NewSeasonTests : CityGameTest
{
    static PlayerSeasonPassData SeasonPass => Player.playerSeasonPass;

    SeasonPassMenu SeasonPage => World.Scenes.Find<SeasonPassMenu>()!;

    const int FirstSeasonLevel = 1;

    /// <summary>The first reward on the season page. This page shows a house, in which each reward has a room.</summary>
    SeasonRewardCardView FirstReward => SeasonPage.seasonPassScrollView.FindRewardRoom(FirstSeasonLevel, isPremium: false)!;

    void OpenSeasonPage()
    {
        CityPages.OpenPage(Vantor.CurrentSeason.SeasonPageName);
        WaitForPage(Vantor.CurrentSeason.SeasonPageName);
    }

    /// <summary>Waits for the end of the animation in which a lantern moves down to the level that the player has reached.</summary>
    void WaitForSeasonPageAnimation() => RunUntil(() => !SeasonPage.seasonPassScrollView.IsLanternMoving);

    /// <summary>Changes the player on the server, and restarts the game.</summary>
    void RestartWithPlayer(Action<PlayerData> change)
    {
        var player = ServerPlayer;
        change(player);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(player)));
        ReopenGame();
        RunUntilCityLoaded();
    }

    [Fact]
    public void Season_is_announced_at_its_unlock_level_and_points_unlock_a_reward()
    {
        StartInCity();

        // at player level 5, the season is unlocked, so the popup that announces it must open
        ForgetSeenSeasons();
        RestartWithPlayer(static player => player.playerStatus.level = 5);
        RunUntilPopupOpens(Vantor.CurrentSeason.AnnouncementPopup);
        RunSeconds(2);

        // the announcement leads to the season page, where the player has no reward yet
        Press("season_enter");
        WaitForPage(Vantor.CurrentSeason.SeasonPageName);
        Assert.Equal(SeasonRewardCardView.State.BLOCKED, FirstReward.currentState);

        // 70 season points are enough for the first level of the season, so its reward can be collected
        RestartWithPlayer(static player => player.playerSeasonPass.points = 70);
        RunUntil(static () => IsCityIdle);
        OpenSeasonPage();
        WaitForSeasonPageAnimation();
        Assert.Equal(SeasonRewardCardView.State.CAN_COLLECT, FirstReward.currentState);
        Press(FirstReward);
        RunUntil(static () => SeasonPass.rewardsCollected.Contains(FirstSeasonLevel));
    }

    /// <summary>Lets the game announce the season again, which tests otherwise skip.</summary>
    static void ForgetSeenSeasons() => PlayerPrefs.SetObject<List<string>>("new_season_pass", []);

    [Fact]
    public void Relic_poster_button_selects_the_season_pin_on_the_map()
    {
        StartInCityWith(static player => player.playerStatus.level = Vantor.CurrentSeason.AllSeasonsSettings.unlockLevel);
        OpenSeasonPage();

        // each poster of a relic must offer to go to the map
        var posters = SeasonPage.relicPosters.Object.GetAllInBranch<RelicItemView>();
        Assert.All(posters, static poster => Assert.Equal(RelicItemView.State.CAN_GO, poster.currentState));

        // the button must select the season's pin there
        Press(posters[0].goButton);
        RunUntil(static () => GameData.MapPins.selectedPin?.gameplayPinData.mapPinType == MapPinType.SEASON);
    }
}
