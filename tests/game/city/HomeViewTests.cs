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

        // looks for the buildings that the player can enter and sees now
        var buttonAreas = World.Scenes.FindObject("city page")!.GetAllInBranch<Button>().ConvertAll(static button => button.Rect.WorldBounds);
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
        var visibleCount = 0;
        foreach (var building in City.BuildingsView)
        {
            // leaves out statue squares, because a statue is much higher than its square
            var type = building.GetBuildingType();
            if (type == BuildingType.STATUE_SQUARE || !HelperCity.IsBuildingEnterable(type))
                continue;

            var position = World.Cameras.WorldToScreen(building.modelComponent!.mainCollider!.WorldBounds.Centre);
            var isVisible = position.Z >= 0 && screen.Contains(new(position.X, position.Y));
            if (!isVisible)
                continue;

            visibleCount++;
            var isCovered = buttonAreas.Exists(area => area.Contains(new(position.X, position.Y)));
            Assert.False(isCovered, $"a button covers {building.GetBuildingPage()} at {position}");
        }

        Assert.True(visibleCount >= 8, $"only {visibleCount} buildings are in the picture");

        // only a few buttons may have a large badge
        Assert.InRange(LargeBadgeSelector.Find(World)!.LargeBadgeCount, 1, 3);
    }

    [Fact]
    public void Store_button_shows_New_instead_of_a_number_until_the_first_visit()
    {
        StartInCity();
        var store = World.Scenes.Find<CityStoreButton>()!;

        // marks the store as never visited, and shows its button again, which updates the badge
        PlayerPrefs.SetString(store.newBadge.key, "False");
        store.Object.SetActive(false);
        store.Object.SetActive(true);
        RunSteps(2);

        // there are free products, but the badge must say "New" instead of their number
        Assert.True(store.freeProductsBadge.isActive);
        Assert.True(store.newBadge.notificationPin.IsActiveSelf);
        var numberBadge = ((NotificationWithNumberTriggerComponent)store.freeProductsBadge).notificationGameObject!;
        Assert.False(numberBadge.IsActiveSelf);

        // marks the store as visited, after which the badge must show the number
        store.newBadge.TriggerOpenNotification();
        Assert.False(store.newBadge.notificationPin.IsActiveSelf);
        Assert.True(numberBadge.IsActiveSelf);
    }
}
