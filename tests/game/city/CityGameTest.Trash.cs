namespace Tests.Game.City;

/// <summary>Methods for tests that clean up the trash on the roads.</summary>
partial class CityGameTest
{
    /// <summary>Puts an old boat on the road at each of these places. No other damage occurs in the city during the test.</summary>
    protected static void AddTrash(PlayerData player, params string[] placeIds)
    {
        var afterTest = GameTimeController.GetServerCurrentTime().AddYears(20);
        player.playerCityMaintenance = new()
        {
            rentHouse = new() { nextOccurrence = afterTest },
            statueSquare = new() { nextOccurrence = afterTest },
            roadTrash = new() { nextOccurrence = afterTest, activeMaintenance = [.. placeIds.Select(CreateBoat)] },
        };

        static ActiveRoadMaintenance CreateBoat(string placeId) =>
            new() { id = placeId, costReward = "road_small", trashType = RoadTrashMaintenanceType.BOAT };
    }

    /// <summary>Taps a piece of trash in the city. Returns the page on which the player can clean it up, as soon as it is open.</summary>
    protected CityBuildingRoadMaintenceView OpenTrashPage(RoadMaintenanceCityObjController trash)
    {
        trash.cityObjController!.GetBaseCityObject()!.OnTapInteractableObj();
        WaitForPage(CityPages.RoadTrash);
        return World.Scenes.Find<CityBuildingRoadMaintenceView>()!;
    }

    /// <summary>Waits until the camera shows the trash, and returns the button that cleans it up.</summary>
    protected CostButtonUI WaitForCleaningButton(CityBuildingRoadMaintenceView trashPage)
    {
        RunUntil(() => trashPage.costTransition.hasEntered);
        RunSeconds(0.5f);
        return trashPage.costButton;
    }
}
