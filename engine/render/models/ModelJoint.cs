namespace Engine;

/// <summary>A group of shapes that moves when the model's state changes, such as a head that bows when the state is "sad".</summary>
/// <param name="parent">The joint that this one moves with; null for none.</param>
sealed class ModelJoint(Matrix4x4 place, ModelJoint? parent)
{
    /// <summary>The movements of this joint. Each one applies in certain states of the model, which are separated by commas.</summary>
    public List<(string States, Matrix4x4 Movement)> MovementsByModelState { get; } = [];

    /// <summary>Returns the matrix from the joint's own coordinates to those of the part that it belongs to.</summary>
    public Matrix4x4 GetMatrixToParentPart(string modelState)
    {
        var matrix = place;
        foreach (var pose in MovementsByModelState)
            if (ModelBuilder.ContainsState(pose.States, modelState))
                matrix = pose.Movement * matrix;
        return parent is null ? matrix : matrix * parent.GetMatrixToParentPart(modelState);
    }
}
