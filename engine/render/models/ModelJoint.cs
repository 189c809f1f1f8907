namespace Engine;

/// <summary>A group that moves about its own place when the model's state changes: a head that bows when its owner is sad.</summary>
/// <param name="above">The joint that carries it.</param>
sealed class ModelJoint(Matrix4x4 place, ModelJoint? above)
{
    /// <summary>How it stands in the states of each list.</summary>
    public List<(string When, Matrix4x4 Place)> Poses { get; } = [];

    /// <summary>From its own coordinates to those of the part that it belongs to.</summary>
    public Matrix4x4 GetPlace(string state)
    {
        var whole = place;
        foreach (var pose in Poses)
            if (ModelAssembly.Lists(pose.When, state))
                whole = pose.Place * whole;
        return above is null ? whole : whole * above.GetPlace(state);
    }
}
