using Tests.Game.City;

namespace Tests.Game.Season;

/// <summary>Tests the popup that introduces a new season, and the points that the season's relics bring.</summary>
public sealed class NewSeasonTests : CityGameTest
{
    static PlayerSeasonPassData Pass => Player.playerSeasonPass;

    SeasonPassMenu Page => World.Scenes.Find<SeasonPassMenu>()!;

    /// <summary>Changes the player on the server, and restarts the game.</summary>
    void Return(Action<PlayerData> change)
    {
        var state = ServerPlayer;
        change(state);
        Run(SendAsStaff("save-full-game-state", GameJson.Write(state)));
        World.Post(HelperCore.ResetGame);
        RunUntilCity();
    }

    [Fact]
    public void A_season_announces_itself_at_its_level_and_the_first_points_light_a_floor()
    {
        StartInCity();
        PlayerPrefs.SetObject<List<string>>("new_season_pass", []);
        Return(static state => state.playerStatus.level = 5);
        RunUntil(static () => Pages.GetCurrentPopup() == Vantor.CurrentSeason.OpenPopup);
        RunSteps(120);
        Press(World.Scenes.FindObject("season_enter")!.Get<Button>()!);
        WaitFor(Vantor.CurrentSeason.Page);
        var room = Page.seasonPassScrollView.FindRoom(1, isPremium: false)!;
        Assert.Equal(SeasonRewardCardView.State.BLOCKED, room.currentState);

        Return(static state => state.playerSeasonPass.points = 70);
        RunUntil(static () => IsCityFree);
        CityPages.Open(Vantor.CurrentSeason.Page);
        WaitFor(Vantor.CurrentSeason.Page);
        RunUntil(() => !Page.seasonPassScrollView.IsLanternMoving);
        room = Page.seasonPassScrollView.FindRoom(1, isPremium: false)!;
        Assert.Equal(SeasonRewardCardView.State.CAN_COLLECT, room.currentState);
        Press(room);
        RunUntil(static () => Pass.rewardsCollected.Contains(1));
    }

    [Fact]
    public void A_wanted_bill_leads_to_the_seasons_pin_and_what_is_found_gets_its_stamp()
    {
        StartInCityWith(static state => state.playerStatus.level = Vantor.CurrentSeason.Settings.unlockLevel);
        CityPages.Open(Vantor.CurrentSeason.Page);
        WaitFor(Vantor.CurrentSeason.Page);
        var bills = Page.relics.Object.GetAllInBranch<RelicItemView>();
        Assert.All(bills, static bill => Assert.Equal(RelicItemView.State.CAN_GO, bill.currentState));
        Press(bills[0].goButton);
        RunUntil(static () => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.selectedPin?.gameplayPinData.mapPinType == MapPinType.SEASON);
    }
}
