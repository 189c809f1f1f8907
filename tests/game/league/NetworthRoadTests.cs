using Tests.Game.City;
using Vantor.NetworthViews;

namespace Tests.Game.League;

/// <summary>Tests the road of net worth levels, for a player who can collect several of its mystery boxes.</summary>
public sealed class NetworthRoadTests() : CityGameTest(SamplePlayerProgress.Full)
{
    List<MilestoneNetworthItemView> CollectableBoxes => World.Scenes.FindAll<MilestoneNetworthItemView>()
        .FindAll(static bend => bend.Object.Find("collect") is { IsActiveInHierarchy: true } element && element.Get<Button>()!.CanBeTapped);

    [Fact]
    public void Net_worth_page_scrolls_to_the_next_mystery_box_after_collecting_one()
    {
        StartInCity();
        NetworthMenu.OpenPage(NetworthMenu.MenuType.MILESTONES);
        WaitForPage(NetworthPageNames.MainPage);
        RunSeconds(1);
        var first = Assert.Single(CollectableBoxes).milestoneData!.level;
        Press(CollectableBoxes[0].Object.Find("collect")!.Get<Button>()!);
        RunUntil(() =>
        {
            // closes the pages that show the opened mystery box and its items
            if (World.Scenes.FindObject("continue")?.Get<Button>() is { CanBeTapped: true } next)
                Press(next);
            else if (CollectableBoxes.Count == 0)
                World.Tap(new Vector3(World.Ui.ScreenSizeInPixels * new Vector2(0.5f, 0.2f), 0));
            return CollectableBoxes.Exists(bend => bend.milestoneData!.level != first);
        });
    }
}
