namespace Vantor.SettingsData;

/// <summary>The settings of all parking spots in the city, where players show their vehicles.</summary>
public class CityParkingSpotsData : BaseData
{
    public int unlockLevel;
    public ParkingSpotData[] parkingSpotsData = [];

    public ParkingSpotData? GetParkingSpotsData(string parkingSpotId) => Array.Find(parkingSpotsData, spot => spot.id == parkingSpotId);
}

public class ParkingSpotData : BaseData
{
    /// <summary>The kind of vehicle that can be parked on this spot.</summary>
    public FrameType type = FrameType.NONE;
    public CostData[] costs = [];
    public RequirementData[] requirements = [];
}
