namespace Tests.Game.City;

public sealed class CityReferencesTests : global::Tests.Engine.WorldTest
{
    /// <summary>The id of the workshop in which the player assembles cars.</summary>
    const string WorkshopPath = "assemble_path";

    readonly CityReferencesData city = new();
    readonly List<CityBuildingStatus> reportedStatuses = [];

    public CityReferencesTests() => city.AddOnChangeCityBuildingStatusEvent(() => reportedStatuses.Add(city.CityBuildingStatus));

    /// <summary>Adds a workshop for vehicles to the city.</summary>
    BuildingView AddWorkshop(int level)
    {
        // adds the record of the building to the player's city, with the settings of this kind of building
        var record = new BuildingSaveData { playerBuildingId = $"works {level}", buildingConfigId = WorkshopPath, level = level };
        GameData.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(record);
        GameData.Player.playerCity.buildingsData.Add(record);

        // adds the object that shows the building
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

        // the frame of a car belongs into the best workshop for cars
        Assert.Equal(highest, city.GetAssembleBuildingViewByFrame(FrameType.VEHICLE));

        // a search by the building's id returns the first one, whatever its level is
        Assert.Equal(first, city.GetBuildingViewByBuildingConfigId(WorkshopPath));

        // there is no workshop for aircraft
        Assert.Null(city.GetAssembleBuildingViewByFrame(FrameType.AIRCRAFT));
    }

    [Fact]
    public void Building_stays_selected_when_another_is_deselected_but_not_when_destroyed()
    {
        var selectedBuilding = AddWorkshop(level: 1);
        var otherBuilding = AddWorkshop(level: 2);

        // deselecting the other building must change the status of the city, but not the selection
        city.SelectBuilding(selectedBuilding);
        city.ResetSelectedBuilding(otherBuilding, editCityStatus: true);
        Assert.Equal(selectedBuilding, city.SelectedBuilding);
        Assert.Equal([CityBuildingStatus.SELECTED_BUILDING, CityBuildingStatus.FREE], reportedStatuses);

        // destroys the selected building, which must end the selection
        selectedBuilding.Object.Destroy();
        StepWorld();
        Assert.False(city.HasSelectedSomething());
    }

    [Fact]
    public void Parking_spot_selection_wraps_around_in_both_directions()
    {
        // without any parking spots, nothing is selected
        Assert.Null(SelectNext());

        foreach (var id in (string[])["A", "B", "C"])
            city.AddParkingSpot(new SceneObject(id).Add<ParkingSpotView>(spot => spot.id = id));

        // goes forwards to the first spot, and from there backwards to the last one
        Assert.Equal("A", SelectNext());
        Assert.Equal("C", SelectPrevious());

        // goes forwards through all of them
        Assert.Equal("A", SelectNext());
        Assert.Equal("B", SelectNext());
        Assert.Equal("C", SelectNext());

        string? SelectNext() => SelectNeighbour(getBefore: false);

        string? SelectPrevious() => SelectNeighbour(getBefore: true);

        string? SelectNeighbour(bool getBefore)
        {
            city.SetSelectedNextParkingSpot(getBefore);
            return city.SelectedParkingSpot?.id;
        }
    }

    [Fact]
    public void Tutorial_tap_targets_include_children_until_their_parent_is_removed()
    {
        // a house with a door; only the door has a collider, without which an object can't be tapped
        var house = new SceneObject("house");
        var door = new SceneObject("door");
        door.SetParent(house);
        door.Add<BoxCollider>();

        // allows taps on the house twice, which must have the same effect as once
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
