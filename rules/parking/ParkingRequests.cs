namespace Vantor;

/// <summary>Base class for requests about a parking spot in the city.</summary>
public class ParkingSpotActionRequest
{
    public string parkingSpotId = "";
}

/// <summary>Parks a vehicle on a parking spot.</summary>
public sealed class ParkVehicleRequest : ParkingSpotActionRequest
{
    public string playerItemId = "";
}
