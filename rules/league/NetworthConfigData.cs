namespace Vantor.SettingsData;

/// <summary>Factors between what things cost and what they add to the net worth.</summary>
public class NetworthConfigData : BaseData
{
    public int buildingsExponent = 1;
    public int decorationBuildingsExponent = 1;
    public int rentHouseExponent = 1;
    public int playerHouseExponent = 1;
    public int materialExponent = 1;
    public int houseVehicleExponent = 1;

    public int GetBuildingsNetworth(int nw) => nw * buildingsExponent;

    public int GetDecorationBuildingsNetworth(BuildingType buildingType, int scValue) =>
        buildingType == BuildingType.RENT_HOUSE ? GetRentHouseNetworth(scValue) : scValue * decorationBuildingsExponent;

    public int GetRentHouseNetworth(int scValue) => scValue * rentHouseExponent;

    public int GetPlayerHouseNetworth(int scValue) => scValue * playerHouseExponent;

    /// <summary>What a vehicle adds while it is parked in the city.</summary>
    public int GetItemPlayerHouseNetworth(RuntimeItemData item) => item.networth * houseVehicleExponent;

    /// <summary>What a building adds; nothing before it works.</summary>
    public int GetBuildingNetworth(BuildingSaveData building)
    {
        if (!building.IsAtWork() || building.GetBuildingData() is not { } data)
            return 0;
        var networth = data.networth + data.GetNwFromMinorLevels(building.minorLevel);
        return building.buildingType switch
        {
            BuildingType.DECORATION or BuildingType.RENT_HOUSE => GetDecorationBuildingsNetworth(building.buildingType, networth),
            BuildingType.PLAYER_HOUSE => GetPlayerHouseNetworth(networth),
            _ => GetBuildingsNetworth(networth),
        };
    }
}
