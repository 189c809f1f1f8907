namespace Vantor.RuntimeData;

/// <summary>A player's level, experience and net worth.
/// Fields that begin with "temp" are gains that the server hasn't confirmed yet. They are included in the other fields.</summary>
[PlayerRecord("PlayerStatusData")]
public class PlayerStatusData
{
    public const string MAJOR_LEVEL_KEY = "major_level_requirement";

    /// <summary>The types of requirements that can prevent the player from upgrading a building.</summary>
    static readonly EnumType[] upgradeRequirementEnumTypes = [EnumType.STATUS, EnumType.BUILDING_MAJOR_LEVEL];

    [JsonPropertyName("LEVEL")] public int level = 1;
    [JsonPropertyName("EXPERIENCE")] public long experience;
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public long tempExperience;
    [JsonPropertyName("LEVEL_NETWORTH")] public int levelNetworth = 1;
    [JsonPropertyName("HIGHEST_LEVEL_NETWORTH")] public int highestLevelNetworth = 1;
    [JsonPropertyName("GALLERY_NETWORTH")] public long galleryNetWorth;
    [JsonPropertyName("COLLECTION_NETWORTH")] public long collectionNetWorth;
    [JsonPropertyName("PLAYER_HOUSE_NETWORTH")] public long playerHouseNetWorth;
    [JsonPropertyName("LEAGUE_NETWORTH")] public long leagueNetWorth;
    [JsonPropertyName("SKINS_NETWORTH")] public long skinsNetworth;
    [JsonPropertyName("STATUE_SQUARE_NETWORTH")] public long statueSquareNetWorth;
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public long tempStatueSquareNetWorth;
    [JsonPropertyName("CITY_BUILDING_NETWORTH")] public long cityBuildingNetworth;
    [JsonPropertyName("PARKING_NETWORTH")] public long cityParkingSpotsNetworth;

    public long GetTotalNetWorth() => cityBuildingNetworth + galleryNetWorth + collectionNetWorth + playerHouseNetWorth
        + leagueNetWorth + skinsNetworth + statueSquareNetWorth + cityParkingSpotsNetworth;

    public long GetNetworthByEarningType(EarningType type) => GetNetworthBreakdown().GetNetworthByEarningType(type);

    /// <summary>Calculates the net worth of the player's city, and the player's net-worth level. The city must already be linked to its settings.</summary>
    public void UpdateCityNetworth(PlayerCityData city, NetworthConfigData networthSettings, MilestonesNetworthConfigData levelSettings)
    {
        foreach (var building in city.buildingsData)
            building.nwValue = networthSettings.GetBuildingNetworth(building);
        playerHouseNetWorth = city.buildingsData.Where(static building => building.buildingType == BuildingType.PLAYER_HOUSE)
            .Sum(static building => building.nwValue);
        cityBuildingNetworth = city.buildingsData.Sum(static building => building.nwValue) - playerHouseNetWorth;
        cityParkingSpotsNetworth = city.GetParkingSpotsTotalNetworthItems(networthSettings);
        levelNetworth = Math.Max(1, levelSettings.GetLevelForNetworth(GetTotalNetWorth()));
        highestLevelNetworth = Math.Max(highestLevelNetworth, levelNetworth);
    }

    public NetworthBreakdown GetNetworthBreakdown() => new()
    {
        galleryNetWorth = galleryNetWorth,
        collectionNetWorth = collectionNetWorth,
        playerHouseNetWorth = playerHouseNetWorth,
        leagueNetWorth = leagueNetWorth,
        skinsNetworth = skinsNetworth,
        statueSquareNetWorth = statueSquareNetWorth,
        cityBuildingNetworth = cityBuildingNetworth,
        cityParkingSpotsNetworth = cityParkingSpotsNetworth,
    };

    /// <summary>Returns the player's value that a requirement of this type is compared with. It is null for types that depend on other data.</summary>
    public long? GetAmountRequirement(RequirementsType type) => type switch
    {
        RequirementsType.EXPERIENCE => experience,
        RequirementsType.NET_WORTH => GetTotalNetWorth(),
        RequirementsType.LEVEL => level,
        RequirementsType.LEVEL_NETWORTH => levelNetworth,
        RequirementsType.HIGHEST_LEVEL_NETWORTH => highestLevelNetworth,
        _ => null,
    };

    public bool CheckRequirement(RequirementData requirement, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        if (requirement.requirementType != EnumType.STATUS)
            return false;
        return ignoreSubTypes?.Contains(requirement.requirementSubType) == true
            || GetAmountRequirement(requirement.requirementSubType) is { } amount && amount >= requirement.GetIntValue();
    }

    /// <summary>Checks whether the player meets a requirement. The required level of a building is compared with the buildings in this city.</summary>
    public bool CheckRequirement(RequirementDataWithString requirement, PlayerCityData city, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null) =>
        requirement.requirementType == EnumType.BUILDING_MAJOR_LEVEL
            ? city.GetHighestMajorLevel(requirement.requirementSubType ?? "") >= requirement.GetIntValue()
            : CheckRequirement(new RequirementData(requirement), ignoreSubTypes);

    public bool CheckRequirements(RequirementData[]? requirements)
    {
        foreach (var one in requirements ?? [])
            if (!CheckRequirement(one))
                return false;
        return true;
    }

    public bool CheckRequirements(IEnumerable<RequirementDataWithString>? requirements, PlayerCityData city) =>
        requirements?.All(one => CheckRequirement(one, city)) ?? true;

    public static RequirementData? GetSpecificRequirement(IEnumerable<RequirementData>? requirements, RequirementsType type) =>
        GetOneOfSpecificRequirement(requirements, [type]);

    /// <summary>Returns the first requirement that has one of these types.</summary>
    public static RequirementData? GetOneOfSpecificRequirement(IEnumerable<RequirementData>? requirements, IReadOnlyCollection<RequirementsType> types) =>
        requirements?.FirstOrDefault(one => types.Contains(one.requirementSubType));

    /// <summary>Returns the first requirement of these kinds that the player meets or, if <paramref name="fulfilled" /> is false, doesn't meet.</summary>
    public RequirementDataWithString? GetOneOfSpecificRequirementWithState(IEnumerable<RequirementDataWithString>? requirements,
        IReadOnlyCollection<EnumType> kinds, bool fulfilled, PlayerCityData city) =>
        requirements?.FirstOrDefault(one => kinds.Contains(one.requirementType) && CheckRequirement(one, city) == fulfilled);

    /// <summary>Returns the first requirement that prevents the upgrade of a building, or null if there is none.</summary>
    public RequirementDataWithString? GetUnmetUpgradeRequirement(IEnumerable<RequirementDataWithString>? requirements, PlayerCityData city) =>
        GetOneOfSpecificRequirementWithState(requirements, upgradeRequirementEnumTypes, fulfilled: false, city);

    public void ResetTemporaryExperience() => (experience, tempExperience) = (experience - tempExperience, 0);

    public void ResetTemporaryCollectedNW() => (statueSquareNetWorth, tempStatueSquareNetWorth) = (statueSquareNetWorth - tempStatueSquareNetWorth, 0);

    /// <summary>Returns the differences between this status and a newer one from the server.
    /// The gained experience also contains the part that was used up for new levels.</summary>
    public List<RewardValueData> GetChangesTo(PlayerStatusData newStatus, PlayerLevelData levelSettings)
    {
        var changes = new List<RewardValueData>();
        if (newStatus.GetTotalNetWorth() != GetTotalNetWorth())
            Add(CurrencyType.NET_WORTH, newStatus.GetTotalNetWorth() - GetTotalNetWorth());
        if (levelSettings.GetTotalExperience(newStatus) - levelSettings.GetTotalExperience(this) is not 0 and var gained)
            Add(CurrencyType.EXPERIENCE, gained + tempExperience);
        return changes;

        void Add(CurrencyType type, long value) =>
            changes.Add(new RewardValueData { rewardType = EnumType.STATUS, rewardSubType = type, value = (int)value });
    }

    /// <summary>Copies the values from the server's status.
    /// The highest net-worth level is replaced only if the player's current net-worth level is a new record.</summary>
    public void CopyValues(PlayerStatusData newStatus)
    {
        level = newStatus.level;
        levelNetworth = newStatus.levelNetworth;
        if (newStatus.highestLevelNetworth > highestLevelNetworth && newStatus.highestLevelNetworth == newStatus.levelNetworth)
            highestLevelNetworth = newStatus.highestLevelNetworth;
        experience = tempExperience + newStatus.experience - newStatus.tempExperience;
        statueSquareNetWorth = tempStatueSquareNetWorth + newStatus.statueSquareNetWorth;
        cityBuildingNetworth = newStatus.cityBuildingNetworth;
        galleryNetWorth = newStatus.galleryNetWorth;
        collectionNetWorth = newStatus.collectionNetWorth;
        playerHouseNetWorth = newStatus.playerHouseNetWorth;
        leagueNetWorth = newStatus.leagueNetWorth;
        skinsNetworth = newStatus.skinsNetworth;
        cityParkingSpotsNetworth = newStatus.cityParkingSpotsNetworth;
    }
}
