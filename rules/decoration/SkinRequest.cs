namespace Vantor;

/// <summary>Puts a skin on a place, or takes it off.</summary>
public sealed class SkinRequest
{
    public string skinConfigId = "";

    /// <summary>The place's id (<see cref="SkinPlacementData.IdOf"/>).</summary>
    public string placement = "";
}
