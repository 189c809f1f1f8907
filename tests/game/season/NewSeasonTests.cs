using Tests.Game.City;

namespace Tests.Game.Season;

/// <summary>Tests the popup that introduces a new season, the rewards for season points, and the way to the season's pin on the map.</summary>
public sealed class NewSeasonTests : CityGameTest
{
    static PlayerSeasonPassData SeasonPass => Player.playerSeasonPass;

    SeasonPassMenu SeasonPage => World.Scenes.Find<SeasonPassMenu>()!;

    /// <summary>Changes the player on the server, and restarts the game.</summary>
    void RestartWithPlayer(Action<PlayerData> change)
    {
        var state = ServerPlayer;
        change(state);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityLoaded();
    }

    [Fact]
    public void Season_is_announced_at_its_unlock_level_and_points_unlock_a_reward()
    {
        StartInCity();
        PlayerPrefs.SetObject<List<string>>("new_season_pass", []);
        RestartWithPlayer(static state => state.playerStatus.level = 5);
        RunUntil(static () => Pages.IsTopPopup(Vantor.CurrentSeason.AnnouncementPopup));
        RunSeconds(2);
        Press(World.Scenes.FindObject("season_enter")!.Get<Button>()!);
        WaitForPage(Vantor.CurrentSeason.SeasonPageName);
        var room = SeasonPage.seasonPassScrollView.FindRewardRoom(1, isPremium: false)!;
        Assert.Equal(SeasonRewardCardView.State.BLOCKED, room.currentState);

        RestartWithPlayer(static state => state.playerSeasonPass.points = 70);
        RunUntil(static () => IsCityIdle);
        CityPages.OpenPage(Vantor.CurrentSeason.SeasonPageName);
        WaitForPage(Vantor.CurrentSeason.SeasonPageName);
        RunUntil(() => !SeasonPage.seasonPassScrollView.IsLanternMoving);
        room = SeasonPage.seasonPassScrollView.FindRewardRoom(1, isPremium: false)!;
        Assert.Equal(SeasonRewardCardView.State.CAN_COLLECT, room.currentState);
        Press(room);
        RunUntil(static () => SeasonPass.rewardsCollected.Contains(1));
    }

    [Fact]
    public void Relic_poster_button_selects_the_season_pin_on_the_map()
    {
        StartInCityWith(static state => state.playerStatus.level = Vantor.CurrentSeason.AllSeasonsSettings.unlockLevel);
        CityPages.OpenPage(Vantor.CurrentSeason.SeasonPageName);
        WaitForPage(Vantor.CurrentSeason.SeasonPageName);
        var bills = SeasonPage.relicPosters.Object.GetAllInBranch<RelicItemView>();
        Assert.All(bills, static bill => Assert.Equal(RelicItemView.State.CAN_GO, bill.currentState));
        Press(bills[0].goButton);
        RunUntil(static () => GameData.MapPins.selectedPin?.gameplayPinData.mapPinType == MapPinType.SEASON);
    }
}
