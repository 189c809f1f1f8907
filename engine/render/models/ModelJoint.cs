namespace Engine;

/// <summary>A group of shapes that moves when the model's state changes, such as a head that bows when the state is "sad".</summary>
/// <param name="place">The matrix from the joint's own coordinates to those of its parent joint or, without one, of its part.</param>
/// <param name="parent">The joint that this one moves with; null for none.</param>
sealed class ModelJoint(Matrix4x4 place, ModelJoint? parent)
{
    /// <summary>The movements of this joint. Each one applies in certain states of the model, which are separated by commas.</summary>
    public List<(string States, Matrix4x4 Movement)> Movements { get; } = [];

    /// <summary>Returns the matrix from the joint's own coordinates to those of the part that it belongs to.</summary>
    public Matrix4x4 GetMatrixToParentPart(string modelState)
    {
        var matrix = place;
        foreach (var (states, movement) in Movements)
            if (ModelBuilder.ContainsState(states, modelState))
                matrix = movement * matrix;
        return parent is null ? matrix : matrix * parent.GetMatrixToParentPart(modelState);
    }
}
