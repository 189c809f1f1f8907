namespace Tests.Game.City;

public sealed class CityReferencesTests : global::Tests.Engine.WorldTest
{
    readonly CityReferencesData city = new();
    readonly List<CityBuildingStatus> reportedStatuses = [];

    public CityReferencesTests() => city.AddOnChangeCityBuildingStatusEvent(() => reportedStatuses.Add(city.CityBuildingStatus));

    /// <summary>Adds a workshop for vehicles to the city.</summary>
    BuildingView AddWorkshop(int level)
    {
        var record = new BuildingSaveData { playerBuildingId = $"works {level}", buildingConfigId = "assemble_path", level = level };
        GameData.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(record);
        GameData.Player.playerCity.buildingsData.Add(record);
        var view = new SceneObject(record.playerBuildingId).Add<BuildingView>();
        view.SetSaveBuilding(record.playerBuildingId);
        city.AddNewBuildingView(view);
        return view;
    }

    [Fact]
    public void Vehicle_frame_finds_the_assembly_workshop_with_the_highest_level()
    {
        var first = AddWorkshop(level: 1);
        var highest = AddWorkshop(level: 3);
        Assert.Equal(highest, city.GetAssembleBuildingViewByFrame(FrameType.VEHICLE));

        // a search by the kind of building returns the first one, whatever its level is
        Assert.Equal(first, city.GetBuildingViewByBuildingConfigId("assemble_path"));

        // there is no workshop for aircraft
        Assert.Null(city.GetAssembleBuildingViewByFrame(FrameType.AIRCRAFT));
    }

    [Fact]
    public void Building_stays_selected_when_another_is_deselected_but_not_when_destroyed()
    {
        var view = AddWorkshop(level: 1);
        var other = AddWorkshop(level: 2);

        // deselects another building; the selection must stay, but the status of the city changes
        city.SelectBuilding(view);
        city.ResetSelectedBuilding(other, editCityStatus: true);
        Assert.Equal(view, city.SelectedBuilding);
        Assert.Equal([CityBuildingStatus.SELECTED_BUILDING, CityBuildingStatus.FREE], reportedStatuses);

        // destroys the selected building
        view.Object.Destroy();
        StepWorld();
        Assert.False(city.HasSelectedSomething());
    }

    [Fact]
    public void Parking_spot_selection_wraps_around_in_both_directions()
    {
        // without any parking spots, nothing is selected
        city.SetSelectedNextParkingSpot(getBefore: false);
        Assert.Null(city.SelectedParkingSpot);

        foreach (var id in (string[])["A", "B", "C"])
            city.AddParkingSpot(new SceneObject(id).Add<ParkingSpotView>(spot => spot.id = id));

        // forwards to the first spot, back to the last one, and forwards through all of them
        var selectedIds = "";
        foreach (var getBefore in (bool[])[false, true, false, false, false])
        {
            city.SetSelectedNextParkingSpot(getBefore);
            selectedIds += city.SelectedParkingSpot!.id;
        }

        Assert.Equal("ACABC", selectedIds);
    }

    [Fact]
    public void Tutorial_tap_targets_include_children_until_their_parent_is_removed()
    {
        var house = new SceneObject("house");
        var door = new SceneObject("door");
        door.SetParent(house);
        door.Add<BoxCollider>();

        // adding the house twice must have no further effect
        city.AddOnlyClickableCityObjects(house, includeChildrens: true);
        city.AddOnlyClickableCityObjects(house, includeChildrens: true);
        Assert.Equal([door], city.onlyClickableCityObjects);

        // removing only the door must have no effect, because it belongs to the house
        city.RemoveOnlyClickableCityObjects(door);
        Assert.Equal([door], city.onlyClickableCityObjects);

        city.RemoveOnlyClickableCityObjects(house);
        Assert.Empty(city.onlyClickableCityObjects);
    }
}
