using Tests.Game.City;
using Vantor.NetworthViews;

namespace Tests.Game.League;

/// <summary>Tests the road of net worth levels, for a player who can collect several of its boxes.</summary>
public sealed class MountainRoadTests() : CityGameTest(SampleProgress.Full)
{
    List<MilestoneNetworthItemView> Waiting => World.Scenes.FindAll<MilestoneNetworthItemView>()
        .FindAll(static bend => bend.Object.Find("collect") is { ActiveInHierarchy: true } element && element.Get<Button>()!.CanBeTapped);

    [Fact]
    public void From_a_box_that_was_taken_the_road_leads_to_the_next()
    {
        StartInCity();
        NetworthMenu.Open(NetworthMenu.MenuType.MILESTONES);
        WaitFor(NetworthPages.Menu);
        RunSteps(60);
        var first = Assert.Single(Waiting).milestoneData!.level;
        Press(Waiting[0].Object.Find("collect")!.Get<Button>()!);
        RunUntil(() =>
        {
            // closes the pages that show the opened box and its items
            if (World.Scenes.FindObject("continue")?.Get<Button>() is { CanBeTapped: true } next)
                Press(next);
            else if (Waiting.Count == 0)
                World.Tap(new Vector3(World.Ui.ScreenSize * new Vector2(0.5f, 0.2f), 0));
            return Waiting.Exists(bend => bend.milestoneData!.level != first);
        });
    }
}
