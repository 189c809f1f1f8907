namespace Engine;

public sealed partial class SceneObject
{
    Vector3 localPosition;
    Quaternion localRotation = Quaternion.Identity;
    Vector3 localScale = Vector3.One;
    Matrix4x4 worldMatrix = Matrix4x4.Identity;
    bool isWorldMatrixCurrent;

    /// <summary>A number that increases when the position, rotation, scale or size of this object or one of its parents changes. Changes count as one if the
    /// placement isn't read between them.</summary>
    public int PlacementChangeCount { get; private set; }

    /// <summary>The position relative to the parent. For an interface object, x and y are the distance of its pivot from the parent's pivot.</summary>
    public Vector3 LocalPosition
    {
        get => Rect is null ? localPosition : new Vector3(Rect.LocalPivot, localPosition.Z);
        set
        {
            if (IsDestroyed || LocalPosition == value)
                return;

            localPosition = value;
            Rect?.MoveLocalPivotTo(new Vector2(value.X, value.Y));
            InvalidatePlacement();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (IsDestroyed || localRotation == value)
                return;
            localRotation = value;
            InvalidatePlacement();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (IsDestroyed || localScale == value)
                return;
            localScale = value;
            InvalidatePlacement();
        }
    }

    /// <summary>The rotation as three angles in degrees: first about the parent's x axis, then its y axis, then its z axis.</summary>
    public Vector3 LocalEulerAngles
    {
        get => Maths.RotationToAngles(LocalRotation);
        set => LocalRotation = Maths.AnglesToRotation(value);
    }

    /// <summary>The position in the world. For an interface object on an overlay canvas, it is the screen pixel of the pivot, y up.</summary>
    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Vector3.Transform(value, Parent.WorldToLocal);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? localRotation : Quaternion.Normalize(Parent.Rotation * localRotation);
        set => LocalRotation = Parent is null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
    }

    /// <summary>The scale in the world. It is only approximate if a parent object is scaled unevenly and this object is rotated relative to it.</summary>
    public Vector3 WorldScale
    {
        get => Parent is null ? localScale : Parent.WorldScale * localScale;
        set
        {
            var parentScale = Parent?.WorldScale ?? Vector3.One;
            LocalScale = new Vector3(Divide(value.X, parentScale.X), Divide(value.Y, parentScale.Y), Divide(value.Z, parentScale.Z));

            // below a parent that is scaled to 0, no local scale gives the requested result
            static float Divide(float worldScale, float parentScale) => parentScale == 0 ? 0 : worldScale / parentScale;
        }
    }

    /// <summary>The direction of the object's z axis in the world.</summary>
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    /// <summary>Converts coordinates of this object to world coordinates. The matrix is calculated when it is first needed after a change.</summary>
    public Matrix4x4 LocalToWorld
    {
        get
        {
            if (isWorldMatrixCurrent)
                return worldMatrix;

            worldMatrix = Matrix4x4.CreateScale(localScale)
                * Matrix4x4.CreateFromQuaternion(localRotation)
                * Matrix4x4.CreateTranslation(LocalPosition);
            if (Parent is not null)
                worldMatrix *= Parent.LocalToWorld;

            isWorldMatrixCurrent = true;
            return worldMatrix;
        }
    }

    /// <summary>The inverse of <see cref="LocalToWorld"/>. An object that is scaled to 0 has none, and returns the identity matrix.</summary>
    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : Matrix4x4.Identity;

    /// <summary>Marks the computed placement of this object and of all objects below it as outdated.</summary>
    internal void InvalidatePlacement()
    {
        // if this placement is already outdated, so are those of all objects below it
        var isRectMeasured = Rect is not null && Rect.IsMeasured;
        var isAlreadyOutdated = !isWorldMatrixCurrent && !isRectMeasured;
        if (isAlreadyOutdated)
            return;

        PlacementChangeCount++;
        isWorldMatrixCurrent = false;
        if (Rect is not null)
        {
            Rect.InvalidateMeasurement();
            World.Ui.ReportChange();
        }

        for (var index = 0; index < children.Count; index++)
            children[index].InvalidatePlacement();
    }
}
