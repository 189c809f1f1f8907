namespace Vantor.SettingsData;

/// <summary>The places at which vehicles are shown.</summary>
public class CityParkingSpotsData : BaseData
{
    public int unlockLevel;
    public ParkingSpotData[] parkingSpotsData = [];

    public ParkingSpotData? GetParkingSpotsData(string parkingSpotId) => Array.Find(parkingSpotsData, spot => spot.id == parkingSpotId);
}

public class ParkingSpotData : BaseData
{
    /// <summary>The kind of vehicle that it takes.</summary>
    public FrameType type = FrameType.NONE;
    public CostData[] costs = [];
    public RequirementData[] requirements = [];
}
