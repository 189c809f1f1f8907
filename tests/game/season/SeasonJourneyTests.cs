using Tests.Game.City;

namespace Tests.Game.Season;

public sealed class SeasonJourneyTests() : CityGameTest(SampleProgress.Middle)
{
    SeasonPassMenu Page => World.Scenes.Find<SeasonPassMenu>()!;

    SeasonPassScrollView House => Page.seasonPassScrollView;

    static PlayerSeasonPassData Pass => Player.playerSeasonPass;

    void Enter()
    {
        CityPages.Open(Vantor.Season.Page);
        WaitFor(Vantor.Season.Page);
        RunUntil(() => !House.IsSinking);
    }

    SeasonRewardCardView Room(int level, bool isPremium = false) => House.FindRoom(level, isPremium)!;

    [Fact]
    public void A_gift_leaps_out_of_its_room_once_and_somebody_moves_in()
    {
        Begin();
        Enter();
        var first = Pass.GetAnyUncollectedMilestones(Vantor.Season.Data!)[0];
        var room = Room(first.level);
        Assert.Equal(SeasonRewardCardView.State.CAN_COLLECT, room.currentState);
        Assert.Equal(SeasonRewardCardView.State.BLOCKED_BY_PREMIUM, Room(first.level, isPremium: true).currentState);
        var gems = Player.playerWallet.hc;
        Press(room);
        Press(room);
        RunUntil(() => room.currentState == SeasonRewardCardView.State.COLLECTED);
        Assert.True(room.lodger.Object.ActiveSelf);
        RunUntil(() => Player.playerWallet.hc == gems + first.reward!.value);
        AssertPurseIsThatOfTheServer();

        Rest(120);
        GoBack();
        RunUntil(static () => IsCityFree);
        Enter();
        Assert.Equal(SeasonRewardCardView.State.COLLECTED, Room(first.level).currentState);
    }
}
