namespace Engine;

/// <summary>The part of the world that a view shows. It is enclosed by six planes.</summary>
public readonly struct Frustum
{
    // the first three numbers of a plane are its normal, which points into the frustum; the fourth one is its distance from the world's origin
    readonly Vector4 left, right, bottom, top, near, far;

    public Frustum(in Matrix4x4 viewProjectionMatrix)
    {
        // for each point in the world, these give its x, y, z and w in the picture; the point is visible if x, y and z are between -w and w
        var x = new Vector4(viewProjectionMatrix.M11, viewProjectionMatrix.M21, viewProjectionMatrix.M31, viewProjectionMatrix.M41);
        var y = new Vector4(viewProjectionMatrix.M12, viewProjectionMatrix.M22, viewProjectionMatrix.M32, viewProjectionMatrix.M42);
        var z = new Vector4(viewProjectionMatrix.M13, viewProjectionMatrix.M23, viewProjectionMatrix.M33, viewProjectionMatrix.M43);
        var w = new Vector4(viewProjectionMatrix.M14, viewProjectionMatrix.M24, viewProjectionMatrix.M34, viewProjectionMatrix.M44);

        left = NormalisePlane(w + x);
        right = NormalisePlane(w - x);
        bottom = NormalisePlane(w + y);
        top = NormalisePlane(w - y);
        near = NormalisePlane(w + z);
        far = NormalisePlane(w - z);
    }

    /// <summary>Returns true if some part of a ball may be visible.</summary>
    public bool Intersects(Vector3 centre, float radius)
    {
        var point = new Vector4(centre, 1);
        return Vector4.Dot(left, point) > -radius && Vector4.Dot(right, point) > -radius
            && Vector4.Dot(bottom, point) > -radius && Vector4.Dot(top, point) > -radius
            && Vector4.Dot(near, point) > -radius && Vector4.Dot(far, point) > -radius;
    }

    /// <summary>Returns true if some part of a box may be visible.</summary>
    public bool Intersects(in Box3 box) =>
        IsPartlyInside(left, box) && IsPartlyInside(right, box)
        && IsPartlyInside(bottom, box) && IsPartlyInside(top, box)
        && IsPartlyInside(near, box) && IsPartlyInside(far, box);

    /// <summary>Returns true if some part of a box lies on the inner side of a plane.</summary>
    static bool IsPartlyInside(Vector4 plane, in Box3 box)
    {
        var normal = new Vector3(plane.X, plane.Y, plane.Z);
        var centreDistance = Vector3.Dot(normal, box.Centre);
        // how far the box reaches from its centre towards the plane
        var reach = Vector3.Dot(Vector3.Abs(normal), box.Size / 2);
        return centreDistance + reach + plane.W >= 0;
    }

    /// <summary>Scales a plane so that its normal has the length 1, which makes its results distances.</summary>
    static Vector4 NormalisePlane(Vector4 plane) => plane / new Vector3(plane.X, plane.Y, plane.Z).Length();
}
