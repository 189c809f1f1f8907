using System.Text.Json.Serialization;

namespace Vantor.RuntimeData;

/// <summary>One player's city as the server keeps it.</summary>
public class PlayerCityData
{
    [JsonPropertyName("LotsData")] public List<LotSaveData> lotsData = [];
    [JsonPropertyName("BuildingsData")] public List<BuildingSaveData> buildingsData = [];

    /// <summary>Decorations taken out of the city and kept for later.</summary>
    public List<BuildingSaveData> archivedBuildingsData = [];
    [JsonPropertyName("StatueBuildingsData")] public List<StatueBuildingSaveData> statuesData = [];

    /// <summary>Which statue stands on which square.</summary>
    [JsonPropertyName("StatueSquareData")] public List<SquareStatueSaveData> statueSquareData = [];
    [JsonPropertyName("ParkingSpotsSaveData")] public List<ParkingSpotSaveData> parkingSpotsSaveData = [];

    /// <summary>The highest major level of a building path; 0 when none of its buildings stands.</summary>
    public int GetHighestMajorLevel(string buildingConfigId) =>
        buildingsData.Where(building => building.buildingConfigId == buildingConfigId).Select(static building => building.level).DefaultIfEmpty().Max();
}
