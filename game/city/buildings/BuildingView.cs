using Engine;
using Vantor.RuntimeData;

namespace Vantor;

/// <summary>One building that stands in the city.</summary>
public class BuildingView : Component
{
    /// <summary>What the player's record says of it.</summary>
    public BuildingSaveData? buildingSaveData;

    public virtual string? GetPlayerBuildingId() => buildingSaveData?.playerBuildingId;
}
