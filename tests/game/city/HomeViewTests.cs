using Vantor.UI;

namespace Tests.Game.City;

/// <summary>Tests the city as the camera shows it when the game opens, at the player's house.</summary>
public sealed class HomeViewTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    [Fact]
    public void City_opens_with_many_uncovered_buildings_and_few_large_badges()
    {
        StartInCity();
        RunSeconds(5);
        AssertButtonsCoverNoBuilding();
        Assert.InRange(LargeBadgeSelector.Find(World)!.LargeBadgeCount, 1, 3);
    }

    /// <summary>Checks that the view shows at least 8 buildings that can be entered, and that no button covers the middle of one.</summary>
    void AssertButtonsCoverNoBuilding()
    {
        var visibleBuildings = City.BuildingsView.FindAll(building => CanBeEntered(building) && IsOnScreen(GetPixel(building)));
        var buttonAreas = World.Scenes.FindObject("city page")!.GetAllInBranch<Button>().ConvertAll(static button => button.Rect.WorldBounds);
        foreach (var building in visibleBuildings)
        {
            var pixel = GetPixel(building);
            var isCovered = buttonAreas.Exists(area => area.Contains(new(pixel.X, pixel.Y)));
            Assert.False(isCovered, $"a button covers {building.GetBuildingPage()} at {pixel}");
        }

        Assert.True(visibleBuildings.Count >= 8, $"only {visibleBuildings.Count} buildings are in the picture");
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
        var storeButton = World.Scenes.Find<CityStoreButton>()!;
        MarkStoreAsUnseen(storeButton);

        // there are free products, but the button must show "New" instead of their number
        var numberBadge = (NotificationWithNumberTriggerComponent)storeButton.freeProductsBadge;
        var numberText = numberBadge.notificationGameObject!;
        var newText = storeButton.newBadge.notificationPin;
        Assert.True(numberBadge.isActive);
        Assert.True(newText.IsActiveSelf);
        Assert.False(numberText.IsActiveSelf);

        // this is called when the player opens the store; then the button must show the number
        storeButton.newBadge.TriggerOpenNotification();
        Assert.False(newText.IsActiveSelf);
        Assert.True(numberText.IsActiveSelf);
    }

    /// <summary>Saves that the player hasn't seen the store yet. The button reads this when it appears again.</summary>
    void MarkStoreAsUnseen(CityStoreButton storeButton)
    {
        PlayerPrefs.SetString(storeButton.newBadge.key, "False");
        storeButton.Object.SetActive(false);
        storeButton.Object.SetActive(true);
        RunSteps(2);
    }
}
