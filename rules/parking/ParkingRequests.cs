namespace Vantor;

/// <summary>Refers to a parking spot.</summary>
public class ParkingSpotRequest
{
    public string parkingSpotId = "";
}

/// <summary>Parks a vehicle on a parking spot.</summary>
public sealed class ParkVehicleRequest : ParkingSpotRequest
{
    public string playerItemId = "";
}
