using Tests.Game.City;
using Vantor.NetworthViews;

namespace Tests.Game.League;

/// <summary>Tests the road of net worth levels, for a player who can collect several of its mystery boxes.</summary>
public sealed class NetworthRoadTests() : CityGameTest(SamplePlayerProgress.Full)
{
    /// <summary>The levels whose mystery box is on the screen and can be collected with a tap.</summary>
    List<MilestoneNetworthItemView> LevelsWithBoxInView =>
        World.Scenes.FindAll<MilestoneNetworthItemView>().FindAll(static level => GetCollectButton(level) is { CanBeTapped: true });

    static Button? GetCollectButton(MilestoneNetworthItemView level)
    {
        var buttonObject = level.Object.Find("collect");
        return buttonObject is { IsActiveInHierarchy: true } ? buttonObject.Get<Button>() : null;
    }

    [Fact]
    public void Net_worth_page_scrolls_to_the_next_mystery_box_after_collecting_one()
    {
        StartInCity();
        NetworthMenu.OpenPage(NetworthMenu.MenuType.MILESTONES);
        WaitForPage(NetworthPageNames.MainPage);
        RunSeconds(1);

        // collects the only mystery box in view
        var firstLevel = Assert.Single(LevelsWithBoxInView);
        var firstLevelNumber = firstLevel.milestoneData!.level;
        Press(GetCollectButton(firstLevel)!);

        // closes the pages with the contents of the box; the box of another level must then come into view
        RunUntil(() =>
        {
            CloseOpenedBox();
            return IsOtherBoxInView();
        });

        bool IsOtherBoxInView() => LevelsWithBoxInView.Exists(level => level.milestoneData!.level != firstLevelNumber);
    }

    /// <summary>Closes the pages that show the opened mystery box and its items. Some of them have no button, and close after a tap anywhere.</summary>
    void CloseOpenedBox()
    {
        var continueButton = World.Scenes.FindObject("continue")?.Get<Button>();
        if (continueButton is { CanBeTapped: true })
            Press(continueButton);
        else if (LevelsWithBoxInView.Count == 0)
            World.Tap(new Vector3(World.Ui.ScreenSizeInPixels * new Vector2(0.5f, 0.2f), 0));
    }
}
