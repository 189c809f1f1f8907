namespace Vantor.SettingsData;

/// <summary>Factors for the net worth that buildings and vehicles give.</summary>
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

    /// <summary>Returns the net worth that a vehicle gives while it is parked in the city.</summary>
    public int GetItemPlayerHouseNetworth(RuntimeItemData item) => item.networth * houseVehicleExponent;

    /// <summary>Returns the net worth that a building gives to its owner. It is 0 while the building can't be used yet.</summary>
    public int GetBuildingNetworth(BuildingSaveData building)
    {
        var level = building.GetBuildingData();
        if (level is null || !building.IsUsable())
            return 0;

        var networth = level.networth + level.GetNwFromMinorLevels(building.minorLevel);

        // each kind of building has its own factor for the net worth
        return building.buildingType switch
        {
            BuildingType.DECORATION or BuildingType.RENT_HOUSE => GetDecorationBuildingsNetworth(building.buildingType, networth),
            BuildingType.PLAYER_HOUSE => GetPlayerHouseNetworth(networth),
            _ => GetBuildingsNetworth(networth),
        };
    }
}
