using Vantor.RuntimeData;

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
}
