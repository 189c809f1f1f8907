namespace Vantor;

/// <summary>Base class for requests about a parking spot in the city.</summary>
public class RequestWithParkingSpotId
{
    public string parkingSpotId = "";
}

/// <summary>Parks a vehicle on a parking spot.</summary>
public sealed class ParkVehicleRequest : RequestWithParkingSpotId
{
    public string playerItemId = "";
}
