namespace Vantor;

/// <summary>Names a parking spot.</summary>
public class ParkingSpotRequest
{
    public string parkingSpotId = "";
}

/// <summary>Puts a vehicle on a spot.</summary>
public sealed class ParkRequest : ParkingSpotRequest
{
    public string playerItemId = "";
}
