namespace Vantor;

/// <summary>Uses a skin at a place, or removes it from there.</summary>
public sealed class ApplyOrRemoveSkinRequest
{
    public string skinConfigId = "";

    /// <summary>The id of the place, as returned by <see cref="SkinPlacementData.CreatePlacementId" />.</summary>
    public string placement = "";
}
