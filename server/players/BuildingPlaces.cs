namespace Vantor.Server;

/// <summary>What the buildings of one kind keep, each for itself: every building has a row of its own. A feature derives one
/// record from it, which states its name.</summary>
public abstract class BuildingPlaces<T> where T : BuildingPlace, new()
{
    [OwnRows(nameof(BuildingPlace.playerBuildingId))]
    public List<T> places = [];

    /// <summary>The place of one building; a fresh one when there was none.</summary>
    public T Of(BuildingSaveData building)
    {
        var place = places.Find(place => place.playerBuildingId == building.playerBuildingId);
        if (place is null)
            places.Add(place = new() { playerBuildingId = building.playerBuildingId });
        return place;
    }
}

public abstract class BuildingPlace
{
    public string playerBuildingId = "";
}

public static class BuildingsAtWork
{
    /// <summary>What ends so soon has ended: the player's clock may be a little ahead, and the game would ask again and again.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);

    extension(Player player)
    {
        /// <summary>The player's building of a kind, or the one of them that is named; a building without a type is found by its path. Refused while it is a ruin or under construction.</summary>
        public BuildingSaveData FindWorking(BuildingType type, string? playerBuildingId, Settings settings, string buildingPath = "")
        {
            var building = player.LinkCity(settings).buildingsData.Find(one => one.buildingType == type && (string.IsNullOrEmpty(playerBuildingId) || one.playerBuildingId == playerBuildingId)
                    && (buildingPath.Length == 0 || one.buildingConfigId == buildingPath))
                ?? throw Refusal.NotFound("The player has no such building");
            building.CheckWorks();
            return building;
        }
    }

    extension(BuildingSaveData building)
    {
        /// <summary>Refused for a building that isn't at work.</summary>
        public void CheckWorks() =>
            Refusal.Unless(building.IsAtWork(), "The building must be repaired or finished first");
    }
}
