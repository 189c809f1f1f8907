namespace Engine;

/// <summary>A mesh with its place in the world and its colours.</summary>
public readonly record struct PlacedMesh(MeshData Mesh, Matrix4x4 WorldMatrix, PaletteColour[] Colours);

/// <summary>Draws meshes on the processor, with the same light as on the graphics card. It draws the icons of models, and all 3D pictures in tests
/// and tools that run without a window.</summary>
/// <param name="samplesPerPixelSide">Samples along each side of a pixel: 3 means 9 for each pixel.</param>
public sealed partial class SoftwareRenderer(int width, int height, int samplesPerPixelSide = 3)
{
    const int ShadowMapSize = 512;

    // larger pictures are drawn on all processor cores
    const int MaxHeightForOneCore = 400;

    // objects that are wider than this in metres count as land when the area of the shadow map is chosen
    const float MaxCasterSize = 40;

    public int Width => width;
    public int Height => height;

    /// <summary>Finds the triangle that is visible at each sample of the picture.</summary>
    readonly DepthBuffer sampleBuffer = new(width * samplesPerPixelSide, height * samplesPerPixelSide, storesTriangles: true);

    /// <summary>Stores which surfaces the sun reaches. It is the depth of the scene as seen from the sun.</summary>
    readonly DepthBuffer shadowMap = new(ShadowMapSize, ShadowMapSize, storesTriangles: false);

    // the number of samples in a row and in a column of the picture
    readonly int columnCount = width * samplesPerPixelSide, rowCount = height * samplesPerPixelSide;
    readonly int samplesPerPixel = samplesPerPixelSide * samplesPerPixelSide;

    ProjectedTriangle[] triangles = new ProjectedTriangle[4096];
    int triangleCount;
    Vector3[] projectedVertices = new Vector3[4096];

    /// <summary>Draws on a transparent background. The colours of the result are premultiplied with alpha.</summary>
    public Picture Draw(ReadOnlySpan<PlacedMesh> meshes, in CameraView view, Lighting? lighting = null)
    {
        lighting ??= Lighting.Daylight;
        sampleBuffer.Clear();
        shadowMap.Clear();
        triangleCount = 0;

        var worldToPicture = view.GetViewProjectionMatrix(width / (float)height);
        var shadowBounds = GetShadowBounds(meshes);
        var worldToShadowMap = GetSunViewMatrix(shadowBounds, lighting.SunDirection);
        var palettes = new SurfaceColour[meshes.Length][];
        for (var index = 0; index < meshes.Length; index++)
        {
            DrawShadow(meshes[index], worldToShadowMap);
            ProjectTriangles(meshes[index], index, worldToPicture);
            palettes[index] = ToLinear(meshes[index].Colours);
        }

        Matrix4x4.Invert(worldToPicture, out var pictureToWorld);
        var sceneSize = MathF.Max(0.01f, shadowBounds.Size.Length());
        return ShadePicture(new SceneShadingSettings(lighting, view, pictureToWorld, worldToShadowMap, palettes, sceneSize));
    }

    static SurfaceColour[] ToLinear(PaletteColour[] colours) =>
        Array.ConvertAll(colours, static colour => new SurfaceColour(colour.Colour.ToLinear(), colour.Finish));

    Picture ShadePicture(SceneShadingSettings settings)
    {
        var picture = new Picture(width, height);
        if (height > MaxHeightForOneCore)
            Parallel.For(0, height, ShadeRow);
        else
            for (var y = 0; y < height; y++)
                ShadeRow(y);
        return picture;

        void ShadeRow(int y)
        {
            for (var x = 0; x < width; x++)
                ShadePixel(picture, x, y, settings);
        }
    }

    /// <summary>Returns the box around all objects that cast a shadow. Leaves out very large ones such as land, because the shadow map would become too
    /// coarse for the others.</summary>
    static Box3 GetShadowBounds(ReadOnlySpan<PlacedMesh> meshes)
    {
        var allBounds = Box3.Empty;
        var boundsWithoutLand = Box3.Empty;
        foreach (var placedMesh in meshes)
        {
            var bounds = placedMesh.Mesh.Bounds.Transform(placedMesh.WorldMatrix);
            allBounds = allBounds.Union(bounds);
            if (MathF.Max(bounds.Size.X, bounds.Size.Z) < MaxCasterSize)
                boundsWithoutLand = boundsWithoutLand.Union(bounds);
        }

        return boundsWithoutLand.IsEmpty ? allBounds : boundsWithoutLand;
    }

    /// <summary>Returns the matrix that shows a box as seen from the sun.</summary>
    static Matrix4x4 GetSunViewMatrix(in Box3 bounds, Vector3 sunDirection)
    {
        // a little more than half the diagonal, so that the whole box is in view from every side
        var distance = MathF.Max(0.01f, bounds.Size.Length() * 0.52f);
        var view = new CameraView(bounds.Centre + sunDirection * distance, -sunDirection,
            VerticalFieldOfViewDegrees: 0, Near: 0, Far: distance * 2, Height: distance * 2);
        return view.GetViewProjectionMatrix(aspectRatio: 1);
    }

    /// <summary>Draws the triangles that the sun sees on the shadow map.</summary>
    void DrawShadow(in PlacedMesh placedMesh, in Matrix4x4 worldToShadowMap)
    {
        ProjectVertices(placedMesh, worldToShadowMap, ShadowMapSize, ShadowMapSize);
        var indices = placedMesh.Mesh.Indices;
        for (var index = 0; index < indices.Length; index += 3)
        {
            var a = projectedVertices[indices[index]];
            var b = projectedVertices[indices[index + 1]];
            var c = projectedVertices[indices[index + 2]];
            if (FacesViewer(a, b, c))
                shadowMap.Draw(a, b, c, GetDepthPlane(a, b, c));
        }
    }

    /// <summary>Adds the triangles of a mesh that face the viewer.</summary>
    void ProjectTriangles(in PlacedMesh placedMesh, int meshIndex, in Matrix4x4 worldToPicture)
    {
        ProjectVertices(placedMesh, worldToPicture, columnCount, rowCount);
        var normalMatrix = GetNormalMatrix(placedMesh.WorldMatrix);
        var indices = placedMesh.Mesh.Indices;
        var vertices = placedMesh.Mesh.Vertices;
        for (var index = 0; index < indices.Length; index += 3)
        {
            var vertexA = vertices[indices[index]];
            var vertexB = vertices[indices[index + 1]];
            var vertexC = vertices[indices[index + 2]];
            var normals = new CornerNormals(
                Vector3.TransformNormal(vertexA.Normal, normalMatrix),
                Vector3.TransformNormal(vertexB.Normal, normalMatrix),
                Vector3.TransformNormal(vertexC.Normal, normalMatrix));

            var a = projectedVertices[indices[index]];
            var b = projectedVertices[indices[index + 1]];
            var c = projectedVertices[indices[index + 2]];
            var isPartlyBehindViewer = float.IsNaN(a.X) || float.IsNaN(b.X) || float.IsNaN(c.X);
            if (isPartlyBehindViewer)
                AddVisiblePart(placedMesh.WorldMatrix * worldToPicture, vertexA, vertexB, vertexC, normal: normals.A, meshIndex);
            else
                AddTriangle(a, b, c, normals, meshIndex, vertexA.ColourIndex);
        }
    }

    /// <summary>Returns the matrix that turns a mesh's normals into the world. Unlike the mesh's own matrix, it keeps them at right angles to the surface of a
    /// stretched mesh.</summary>
    static Matrix4x4 GetNormalMatrix(in Matrix4x4 meshToWorld) =>
        Matrix4x4.Invert(meshToWorld, out var worldToMesh) ? Matrix4x4.Transpose(worldToMesh) : Matrix4x4.Identity;

    /// <summary>Adds a triangle to the picture, if it faces the viewer. Its corners are given in samples, and z is their depth.</summary>
    void AddTriangle(Vector3 a, Vector3 b, Vector3 c, in CornerNormals normals, int meshIndex, byte colourIndex)
    {
        if (!FacesViewer(a, b, c))
            return;

        if (triangleCount == triangles.Length)
            Array.Resize(ref triangles, triangleCount * 2);

        // each plane gives a value at every position between the corners
        var depthPlane = GetDepthPlane(a, b, c);
        triangles[triangleCount] = new ProjectedTriangle
        {
            DepthPlane = depthPlane,
            NormalXPlane = GetPlane(a, b, c, normals.A.X, normals.B.X, normals.C.X),
            NormalYPlane = GetPlane(a, b, c, normals.A.Y, normals.B.Y, normals.C.Y),
            NormalZPlane = GetPlane(a, b, c, normals.A.Z, normals.B.Z, normals.C.Z),
            MeshIndex = meshIndex,
            ColourIndex = colourIndex,
        };
        sampleBuffer.Draw(a, b, c, depthPlane, triangleCount);
        triangleCount++;
    }

    /// <summary>Adds the visible part of a triangle that lies partly behind the viewer. It has three or four corners.</summary>
    void AddVisiblePart(in Matrix4x4 meshToPicture, in Vertex a, in Vertex b, in Vertex c, Vector3 normal, int meshIndex)
    {
        ReadOnlySpan<Vector4> corners =
        [
            Vector4.Transform(new Vector4(a.Position, 1), meshToPicture),
            Vector4.Transform(new Vector4(b.Position, 1), meshToPicture),
            Vector4.Transform(new Vector4(c.Position, 1), meshToPicture),
        ];
        Span<Vector3> visibleCorners = stackalloc Vector3[4];
        var visibleCount = FindVisibleCorners(corners, visibleCorners);

        // two triangles if there are four corners
        var normals = new CornerNormals(normal, normal, normal);
        for (var index = 2; index < visibleCount; index++)
            AddTriangle(visibleCorners[0], visibleCorners[index - 1], visibleCorners[index], normals, meshIndex, a.ColourIndex);
    }

    /// <summary>Cuts off the part of a triangle that is behind the viewer or very near. Fills <paramref name="visibleCorners"/> with the positions of the
    /// remaining corners in the picture, and returns their number.</summary>
    /// <param name="corners">The projected corners of the triangle. Their w is their distance in front of the viewer.</param>
    int FindVisibleCorners(ReadOnlySpan<Vector4> corners, Span<Vector3> visibleCorners)
    {
        const float minDistance = 0.5f;
        var visibleCount = 0;
        for (var index = 0; index < 3; index++)
        {
            var corner = corners[index];
            var nextCorner = corners[(index + 1) % 3];
            var isCornerVisible = corner.W >= minDistance;
            var isNextCornerVisible = nextCorner.W >= minDistance;
            if (isCornerVisible)
                visibleCorners[visibleCount++] = ToSamplePosition(corner, columnCount, rowCount);

            // the edge between them is cut off at the smallest distance
            if (isCornerVisible != isNextCornerVisible)
            {
                var cut = Vector4.Lerp(corner, nextCorner, (minDistance - corner.W) / (nextCorner.W - corner.W));
                visibleCorners[visibleCount++] = ToSamplePosition(cut, columnCount, rowCount);
            }
        }

        return visibleCount;
    }

    /// <summary>Fills <see cref="projectedVertices"/> with the positions of a mesh's vertices in the picture or shadow map. Those behind the viewer are not a
    /// number (NaN).</summary>
    void ProjectVertices(in PlacedMesh placedMesh, in Matrix4x4 worldToPicture, int pictureWidth, int pictureHeight)
    {
        var vertices = placedMesh.Mesh.Vertices;
        if (projectedVertices.Length < vertices.Length)
            projectedVertices = new Vector3[vertices.Length];

        var meshToPicture = placedMesh.WorldMatrix * worldToPicture;
        for (var index = 0; index < vertices.Length; index++)
        {
            var point = Vector4.Transform(new Vector4(vertices[index].Position, 1), meshToPicture);
            var isBehindViewer = point.W <= 0;
            projectedVertices[index] = isBehindViewer ? new Vector3(float.NaN) : ToSamplePosition(point, pictureWidth, pictureHeight);
        }
    }

    /// <summary>Converts a projected point to its column, row and depth.</summary>
    static Vector3 ToSamplePosition(Vector4 point, int pictureWidth, int pictureHeight) =>
        new((point.X / point.W + 1) / 2 * pictureWidth, (1 - point.Y / point.W) / 2 * pictureHeight, point.Z / point.W);

    /// <summary>Returns true if the viewer sees the front of a triangle. Its corners then run counterclockwise.</summary>
    static bool FacesViewer(Vector3 a, Vector3 b, Vector3 c) => GetSignedArea(a, b, c) < -1e-6f;

    /// <summary>Returns twice the area of a triangle in the picture. It is negative if the corners run counterclockwise, because y points down.</summary>
    static float GetSignedArea(Vector3 a, Vector3 b, Vector3 c) => (b.X - a.X) * (c.Y - a.Y) - (c.X - a.X) * (b.Y - a.Y);

    static Vector3 GetDepthPlane(Vector3 a, Vector3 b, Vector3 c) => GetPlane(a, b, c, a.Z, b.Z, c.Z);

    /// <summary>Calculates how a value changes evenly between three corners. The value at the position (x, y) is the result · (x, y, 1).</summary>
    static Vector3 GetPlane(Vector3 a, Vector3 b, Vector3 c, float valueAtA, float valueAtB, float valueAtC)
    {
        var area = GetSignedArea(a, b, c);
        var changePerColumn = ((valueAtB - valueAtA) * (c.Y - a.Y) - (valueAtC - valueAtA) * (b.Y - a.Y)) / area;
        var changePerRow = ((valueAtC - valueAtA) * (b.X - a.X) - (valueAtB - valueAtA) * (c.X - a.X)) / area;
        return new Vector3(changePerColumn, changePerRow, valueAtA - changePerColumn * a.X - changePerRow * a.Y);
    }

    /// <summary>The normals of a triangle's surface at its three corners.</summary>
    readonly record struct CornerNormals(Vector3 A, Vector3 B, Vector3 C);

    /// <summary>A triangle in the picture. Its planes give its depth and its normal at each position, as described at <see cref="GetPlane"/>.</summary>
    struct ProjectedTriangle
    {
        public Vector3 DepthPlane, NormalXPlane, NormalYPlane, NormalZPlane;
        public int MeshIndex;
        public byte ColourIndex;

        public readonly float GetDepth(float x, float y) => DepthPlane.X * x + DepthPlane.Y * y + DepthPlane.Z;

        public readonly Vector3 GetNormal(float x, float y)
        {
            var position = new Vector3(x, y, 1);
            return Vector3.Normalize(new Vector3(
                Vector3.Dot(NormalXPlane, position), Vector3.Dot(NormalYPlane, position), Vector3.Dot(NormalZPlane, position)));
        }
    }
}
