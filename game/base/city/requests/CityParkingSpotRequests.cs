namespace Vantor.Web;

/// <summary>Asks the server to sell parking spots and to park vehicles on them.</summary>
public static class CityParkingSpotRequests
{
    public static Task<WebResult<ResponsePostParkingSpotBuy>> RequestPostParkingSpotBuy(string parkingSpotId) =>
        new PostAPIWebRequest(EndpointType.PostParkingSpotBuy) { Body = new ParkingSpotRequest { parkingSpotId = parkingSpotId } }.Request<ResponsePostParkingSpotBuy>();

    /// <param name="playerItemId">The vehicle.</param>
    public static Task<WebResult<ResponsePostParkingSpotAddItem>> RequestPostParkingSpotAddItem(string playerItemId, string parkingSpotId) =>
        new PostAPIWebRequest(EndpointType.PostParkingSpotAddItem) { Body = new ParkRequest { playerItemId = playerItemId, parkingSpotId = parkingSpotId } }
            .Request<ResponsePostParkingSpotAddItem>();

    public static Task<WebResult<ResponsePostParkingSpotRemoveItem>> RequestPostParkingSpotRemoveItem(string parkingSpotId) =>
        new PostAPIWebRequest(EndpointType.PostParkingSpotRemoveItem) { Body = new ParkingSpotRequest { parkingSpotId = parkingSpotId } }.Request<ResponsePostParkingSpotRemoveItem>();
}
