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
        playerHouseNetWorth = 0;
        cityBuildingNetworth = 0;
        foreach (var building in city.buildingsData)
        {
            building.nwValue = networthSettings.GetBuildingNetworth(building);
            if (building.buildingType == BuildingType.PLAYER_HOUSE)
                playerHouseNetWorth += building.nwValue;
            else
                cityBuildingNetworth += building.nwValue;
        }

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

    /// <summary>Checks whether the player meets a requirement for the level, experience or net worth.
    /// For all other requirements, the result is false.</summary>
    /// <param name="ignoreSubTypes">Requirements with these sub-types count as met.</param>
    public bool CheckRequirement(RequirementData requirement, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        if (requirement.requirementType != EnumType.STATUS)
            return false;
        if (ignoreSubTypes?.Contains(requirement.requirementSubType) == true)
            return true;

        var playerValue = GetAmountRequirement(requirement.requirementSubType);
        if (playerValue is null)
            return false;
        return playerValue >= requirement.GetIntValue();
    }

    /// <summary>Checks whether the player meets a requirement. The required level of a building is compared with the buildings in this city.</summary>
    public bool CheckRequirement(RequirementDataWithString requirement, PlayerCityData city, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        if (requirement.requirementType != EnumType.BUILDING_MAJOR_LEVEL)
            return CheckRequirement(new RequirementData(requirement), ignoreSubTypes);

        var buildingConfigId = requirement.requirementSubType ?? "";
        return city.GetHighestMajorLevel(buildingConfigId) >= requirement.GetIntValue();
    }

    /// <summary>Checks whether the player meets all requirements. If there is no list, the result is true.</summary>
    public bool CheckRequirements(RequirementData[]? requirements)
    {
        foreach (var requirement in requirements ?? [])
            if (!CheckRequirement(requirement))
                return false;
        return true;
    }

    public bool CheckRequirements(IEnumerable<RequirementDataWithString>? requirements, PlayerCityData city) =>
        requirements?.All(requirement => CheckRequirement(requirement, city)) ?? true;

    public static RequirementData? GetSpecificRequirement(IEnumerable<RequirementData>? requirements, RequirementsType type) =>
        GetOneOfSpecificRequirement(requirements, [type]);

    /// <summary>Returns the first requirement that has one of these types.</summary>
    public static RequirementData? GetOneOfSpecificRequirement(IEnumerable<RequirementData>? requirements, IReadOnlyCollection<RequirementsType> types) =>
        requirements?.FirstOrDefault(requirement => types.Contains(requirement.requirementSubType));

    /// <summary>Returns the first requirement of these kinds that the player meets or, if <paramref name="fulfilled" /> is false, doesn't meet.</summary>
    public RequirementDataWithString? GetOneOfSpecificRequirementWithState(IEnumerable<RequirementDataWithString>? requirements,
        IReadOnlyCollection<EnumType> kinds, bool fulfilled, PlayerCityData city) =>
        requirements?.FirstOrDefault(requirement => kinds.Contains(requirement.requirementType) && CheckRequirement(requirement, city) == fulfilled);

    /// <summary>Returns the first requirement that prevents the upgrade of a building, or null if there is none.</summary>
    public RequirementDataWithString? GetUnmetUpgradeRequirement(IEnumerable<RequirementDataWithString>? requirements, PlayerCityData city) =>
        GetOneOfSpecificRequirementWithState(requirements, upgradeRequirementEnumTypes, fulfilled: false, city);

    /// <summary>Removes the experience that the server hasn't confirmed.</summary>
    public void ResetTemporaryExperience()
    {
        experience -= tempExperience;
        tempExperience = 0;
    }

    /// <summary>Removes the net worth of statues that the server hasn't confirmed.</summary>
    public void ResetTemporaryCollectedNW()
    {
        statueSquareNetWorth -= tempStatueSquareNetWorth;
        tempStatueSquareNetWorth = 0;
    }

    /// <summary>Returns the differences between this status and a newer one from the server.
    /// The gained experience also contains the part that was used up for new levels.</summary>
    public List<RewardValueData> GetChangesTo(PlayerStatusData newStatus, PlayerLevelData levelSettings)
    {
        var changes = new List<RewardValueData>();

        var netWorthChange = newStatus.GetTotalNetWorth() - GetTotalNetWorth();
        if (netWorthChange != 0)
            AddChange(CurrencyType.NET_WORTH, netWorthChange);

        // this status already contains the unconfirmed experience, but the server's status doesn't
        var experienceChange = levelSettings.GetTotalExperience(newStatus) - levelSettings.GetTotalExperience(this);
        if (experienceChange != 0)
            AddChange(CurrencyType.EXPERIENCE, experienceChange + tempExperience);

        return changes;

        void AddChange(CurrencyType type, long value) =>
            changes.Add(new RewardValueData { rewardType = EnumType.STATUS, rewardSubType = type, value = (int)value });
    }

    long GetConfirmedExperience() => experience - tempExperience;

    /// <summary>Copies the values from the server's status, but keeps the gains that the server hasn't confirmed yet.</summary>
    public void CopyValues(PlayerStatusData newStatus)
    {
        experience = newStatus.GetConfirmedExperience() + tempExperience;
        statueSquareNetWorth = newStatus.statueSquareNetWorth + tempStatueSquareNetWorth;

        level = newStatus.level;
        levelNetworth = newStatus.levelNetworth;
        // the highest level never falls, and it rises only when the player is at the new level
        var isAtHighestLevel = newStatus.levelNetworth == newStatus.highestLevelNetworth;
        if (isAtHighestLevel)
            highestLevelNetworth = Math.Max(highestLevelNetworth, newStatus.levelNetworth);

        cityBuildingNetworth = newStatus.cityBuildingNetworth;
        galleryNetWorth = newStatus.galleryNetWorth;
        collectionNetWorth = newStatus.collectionNetWorth;
        playerHouseNetWorth = newStatus.playerHouseNetWorth;
        leagueNetWorth = newStatus.leagueNetWorth;
        skinsNetworth = newStatus.skinsNetworth;
        cityParkingSpotsNetworth = newStatus.cityParkingSpotsNetworth;
    }
}
