namespace Vantor.Web;

/// <summary>Sends requests that buy parking spots, or park vehicles there.</summary>
public static class CityParkingSpotRequests
{
    public static Task<WebResult<ResponsePostParkingSpotBuy>> RequestPostParkingSpotBuy(string parkingSpotId) =>
        new PostAPIWebRequest(EndpointType.PostParkingSpotBuy) { Body = new RequestWithParkingSpotId { parkingSpotId = parkingSpotId } }
            .Request<ResponsePostParkingSpotBuy>();

    /// <param name="playerItemId">The id of the vehicle.</param>
    public static Task<WebResult<ResponsePostParkingSpotAddItem>> RequestPostParkingSpotAddItem(string playerItemId, string parkingSpotId) =>
        new PostAPIWebRequest(EndpointType.PostParkingSpotAddItem)
        {
            Body = new ParkVehicleRequest { playerItemId = playerItemId, parkingSpotId = parkingSpotId },
        }.Request<ResponsePostParkingSpotAddItem>();

    public static Task<WebResult<ResponsePostParkingSpotRemoveItem>> RequestPostParkingSpotRemoveItem(string parkingSpotId) =>
        new PostAPIWebRequest(EndpointType.PostParkingSpotRemoveItem) { Body = new RequestWithParkingSpotId { parkingSpotId = parkingSpotId } }
            .Request<ResponsePostParkingSpotRemoveItem>();
}
