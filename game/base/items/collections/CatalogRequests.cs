namespace Vantor;

/// <summary>Requests to the server about the catalog of discovered items.</summary>
public static class CatalogRequests
{
    public static Task<WebResult<ResponseGetCatalog>> GetCatalog()
    {
        var updates = new GameUpdateSettings();
        updates.RemoveGameUpdate(GameUpdateType.Wallet);
        updates.RemoveGameUpdate(GameUpdateType.Status);
        return new GetAPIWebRequest(EndpointType.GetCatalogInfo) { gameUpdateSettings = updates }.Request<ResponseGetCatalog>();
    }

    public static Task<WebResult<ResponsePostCollectMilestone>> PostCollectMilestone(string milestoneId) =>
        new PostAPIWebRequest(EndpointType.PostCollectCatalogMilestone) { Body = new CollectCatalogRewardRequest { milestoneId = milestoneId } }
            .Request<ResponsePostCollectMilestone>();
}
