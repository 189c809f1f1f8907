namespace Vantor;

/// <summary>The requests that apply and remove skins.</summary>
public static class PlayerSkinsRequests
{
    public static Task<WebResult<GameResponseBase>> PostPlayerApplySkin(string skinConfigId, string placement, bool hasLoading = true) =>
        new PostAPIWebRequest(EndpointType.PostApplySkin)
        {
            hasLoading = hasLoading,
            Body = new ApplyOrRemoveSkinRequest { skinConfigId = skinConfigId, placement = placement },
        }.Request<GameResponseBase>();

    /// <summary>Asks the server to remove a skin. The response can change the player's net worth and level.</summary>
    /// <param name="saveForLater">True to delay these changes until <c>HelperCore.ApplyDelayedUpdates</c> is called, false to apply them at once.</param>
    public static Task<WebResult<GameResponseBase>> PostPlayerRemoveSkin(string skinConfigId, string placement, bool saveForLater, bool hasLoading = true)
    {
        var updates = new GameUpdateSettings();
        if (saveForLater)
            updates.DelayUpdates(GameUpdateType.Status);
        return new PostAPIWebRequest(EndpointType.PostRemoveSkin)
        {
            hasLoading = hasLoading,
            Body = new ApplyOrRemoveSkinRequest { skinConfigId = skinConfigId, placement = placement },
            gameUpdateSettings = updates,
        }.Request<GameResponseBase>();
    }
}
