namespace Vantor;

/// <summary>Gives a building, gallery room or city a new look with a skin, or removes the skin.</summary>
public sealed class ApplyOrRemoveSkinRequest
{
    public string skinConfigId = "";

    /// <summary>The id of the place, as returned by <see cref="SkinPlacementData.CreatePlacementId" />.</summary>
    public string placement = "";
}
