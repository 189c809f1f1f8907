using Vantor.UI;

namespace Tests.Game.City;

/// <summary>Tests the city as the camera shows it when the game opens, at the player's house.</summary>
public sealed class HomeViewTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    [Fact]
    public void No_button_lies_over_a_building_that_can_be_entered()
    {
        StartInCity();
        RunSeconds(5);
        var buttons = World.Scenes.FindObject("city page")!.GetAllInBranch<Button>().ConvertAll(static button => button.Rect.WorldBounds);
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
        var visibleCount = 0;

        // checks every building that can be entered, except for statue squares, because a statue is much higher than its square
        foreach (var building in City.BuildingsView.Where(static building => building.GetBuildingType() is not BuildingType.STATUE_SQUARE and var type
            && HelperCity.IsBuildingEnterable(type)))
        {
            var walls = building.modelComponent!.mainCollider!.WorldBounds;
            var pixel = World.Cameras.WorldToScreen((walls.Min + walls.Max) / 2);
            var middle = new Vector2(pixel.X, pixel.Y);
            if (pixel.Z < 0 || !screen.Contains(middle))
                continue;
            visibleCount++;
            Assert.False(buttons.Exists(button => button.Contains(middle)), $"a button covers {building.GetBuildingPage()} at {middle}");
        }

        Assert.True(visibleCount >= 8, $"only {visibleCount} buildings are in the picture");
        Assert.InRange(LargeBadgeSelector.Find(World)!.LargeBadgeCount, 1, 3);
    }

    [Fact]
    public void Store_button_shows_New_instead_of_a_number_until_the_first_visit()
    {
        StartInCity();
        var store = World.Scenes.Find<CityStoreButton>()!;
        PlayerPrefs.SetString(store.newBadge.key, "False");
        store.Object.SetActive(false);
        store.Object.SetActive(true);
        RunSteps(2);
        Assert.True(store.freeProductsBadge.isActive);
        Assert.True(store.newBadge.notificationPin.IsActiveSelf);
        Assert.False(Number(store).IsActiveSelf);
        store.newBadge.TriggerOpenNotification();
        Assert.False(store.newBadge.notificationPin.IsActiveSelf);
        Assert.True(Number(store).IsActiveSelf);

        static SceneObject Number(CityStoreButton store) => ((NotificationWithNumberTriggerComponent)store.freeProductsBadge).notificationGameObject!;
    }
}
