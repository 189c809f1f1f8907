using System.Text.Json.Serialization;

namespace Vantor.RuntimeData;

/// <summary>A player's levels, experience and net worth.</summary>
public class PlayerStatusData
{
    [JsonPropertyName("LEVEL")] public int level = 1;
    [JsonPropertyName("EXPERIENCE")] public long experience;

    /// <summary>The part of <see cref="experience"/> that the server has yet to confirm.</summary>
    public long tempExperience;
    [JsonPropertyName("LEVEL_NETWORTH")] public int levelNetworth = 1;
    [JsonPropertyName("HIGHEST_LEVEL_NETWORTH")] public int highestLevelNetworth = 1;
    [JsonPropertyName("GALLERY_NETWORTH")] public long galleryNetWorth;
    [JsonPropertyName("COLLECTION_NETWORTH")] public long collectionNetWorth;
    [JsonPropertyName("PLAYER_HOUSE_NETWORTH")] public long playerHouseNetWorth;
    [JsonPropertyName("LEAGUE_NETWORTH")] public long leagueNetWorth;
    [JsonPropertyName("SKINS_NETWORTH")] public long skinsNetworth;
    [JsonPropertyName("STATUE_SQUARE_NETWORTH")] public long statueSquareNetWorth;

    /// <summary>The part of <see cref="statueSquareNetWorth"/> that the server has yet to confirm.</summary>
    public long tempStatueSquareNetWorth;
    [JsonPropertyName("CITY_BUILDING_NETWORTH")] public long cityBuildingNetworth;
    [JsonPropertyName("PARKING_NETWORTH")] public long cityParkingSpotsNetworth;
}
