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

        // no button may cover the middle of a building that is on the screen and can be entered
        var visibleBuildings = City.BuildingsView.FindAll(building => CanBeEntered(building) && IsOnScreen(GetPixel(building)));
        var buttonAreas = World.Scenes.FindObject("city page")!.GetAllInBranch<Button>().ConvertAll(static button => button.Rect.WorldBounds);
        foreach (var building in visibleBuildings)
        {
            var pixel = GetPixel(building);
            var isCovered = buttonAreas.Exists(area => area.Contains(new(pixel.X, pixel.Y)));
            Assert.False(isCovered, $"a button covers {building.GetBuildingPage()} at {pixel}");
        }

        // the view must show at least 8 of these buildings
        Assert.True(visibleBuildings.Count >= 8, $"only {visibleBuildings.Count} buildings are in the picture");

        // between one and three buildings must have a large badge
        Assert.InRange(LargeBadgeSelector.Find(World)!.LargeBadgeCount, 1, 3);
    }

    static bool CanBeEntered(BuildingView building)
    {
        // leaves out statue squares, because a statue is much higher than its square
        var type = building.GetBuildingType();
        return type != BuildingType.STATUE_SQUARE && HelperCity.IsBuildingEnterable(type);
    }

    /// <summary>Returns where the middle of a building is on the screen. Z is negative if the building is behind the camera.</summary>
    Vector3 GetPixel(BuildingView building) => World.Cameras.WorldToScreen(building.modelComponent!.mainCollider!.WorldBounds.Centre);

    bool IsOnScreen(Vector3 pixel)
    {
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
        return pixel.Z >= 0 && screen.Contains(new(pixel.X, pixel.Y));
    }

    [Fact]
    public void Store_button_shows_New_instead_of_a_number_until_the_first_visit()
    {
        StartInCity();
        var store = World.Scenes.Find<CityStoreButton>()!;
        var newMark = store.newBadge.notificationPin;
        var numberOfFreeProducts = ((NotificationWithNumberTriggerComponent)store.freeProductsBadge).notificationGameObject!;

        // saves that the player hasn't seen the store yet; the button reads this when it appears again
        PlayerPrefs.SetString(store.newBadge.key, "False");
        store.Object.SetActive(false);
        store.Object.SetActive(true);
        RunSteps(2);

        // there are free products, but the button must show "New" instead of their number
        Assert.True(store.freeProductsBadge.isActive);
        Assert.True(newMark.IsActiveSelf);
        Assert.False(numberOfFreeProducts.IsActiveSelf);

        // this is called when the player opens the store; then the button must show the number
        store.newBadge.TriggerOpenNotification();
        Assert.False(newMark.IsActiveSelf);
        Assert.True(numberOfFreeProducts.IsActiveSelf);
    }
}
