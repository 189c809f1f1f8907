namespace Vantor;

/// <summary>Asks the server to put skins on places, and to take them off.</summary>
public static class PlayerSkinsRequests
{
    public static Task<WebResult<GameResponseBase>> PostPlayerApplySkin(string skinConfigId, string placement) =>
        new PostAPIWebRequest(EndpointType.PostApplySkin) { Body = new SkinRequest { skinConfigId = skinConfigId, placement = placement } }.Request<GameResponseBase>();

    /// <param name="saveForLater">What it changes is shown when somebody asks for it.</param>
    public static Task<WebResult<GameResponseBase>> PostPlayerRemoveSkin(string skinConfigId, string placement, bool saveForLater)
    {
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.Status, new UpdateSettings(saveForLater: saveForLater));
        return new PostAPIWebRequest(EndpointType.PostRemoveSkin) { Body = new SkinRequest { skinConfigId = skinConfigId, placement = placement }, gameUpdateSettings = updates }.Request<GameResponseBase>();
    }
}
