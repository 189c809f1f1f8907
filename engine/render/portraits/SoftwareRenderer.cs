namespace Engine;

/// <summary>A mesh with its place in the world and its colours.</summary>
public readonly record struct PlacedMesh(MeshData Mesh, Matrix4x4 WorldMatrix, PaletteColour[] Colours);

/// <summary>Draws meshes on the processor, with the same light as on the graphics card. It draws the icons of models, and all 3D pictures in tests
/// and tools that run without a window.</summary>
/// <param name="samples">Samples along each side of a pixel: 3 means 9 for each pixel.</param>
public sealed class SoftwareRenderer(int width, int height, int samples = 3)
{
    const int ShadowSize = 512, LargeHeight = 400;
    const float MaxCasterSize = 40;

    // the places around a pixel that are searched for objects which darken it, as fractions of the picture's width
    static readonly Vector2[] occlusionOffsets =
        [.. Enumerable.Range(0, 12)
            .Select(static index => new Vector2(MathF.Cos(index * MathF.Tau / 12), MathF.Sin(index * MathF.Tau / 12)) * (index % 2 == 0 ? 0.018f : 0.042f))];

    // converts linear light, in 4096 steps, to the byte that the screen needs
    static readonly byte[] screenValues =
        [.. Enumerable.Range(0, 4097).Select(static step => (byte)(Colour.FromLinear(new Vector3(step / 4096f)).R * 255 + 0.5f))];

    public int Width => width;
    public int Height => height;

    readonly int columns = width * samples, rows = height * samples;
    readonly float[] depths = new float[width * samples * height * samples];
    readonly int[] pixelFaces = new int[width * samples * height * samples];
    readonly float[] shadow = new float[ShadowSize * ShadowSize];
    ProjectedTriangle[] faces = new ProjectedTriangle[4096];
    Vector3[] corners = new Vector3[4096];
    int faceCount;

    /// <summary>Draws on a transparent background. The colours of the result are premultiplied with alpha.</summary>
    public Picture Draw(ReadOnlySpan<PlacedMesh> meshes, in CameraView view, Lighting? lighting = null)
    {
        lighting ??= Lighting.Daylight;
        Array.Fill(depths, 1);
        Array.Fill(pixelFaces, -1);
        Array.Fill(shadow, 1);
        faceCount = 0;
        var toPicture = view.GetViewProjectionMatrix(width / (float)height);
        var bounds = FindShadowBounds(meshes);
        var toShadow = FindShadowView(bounds, lighting.SunDirection);
        for (var index = 0; index < meshes.Length; index++)
        {
            CastShadow(meshes[index], toShadow);
            ProjectFaces(meshes[index], index, toPicture);
        }

        Matrix4x4.Invert(toPicture, out var fromPicture);
        var picture = new Picture(width, height);
        var scene = new SceneShadingSettings(lighting, view, fromPicture, toShadow,
            4.5f / MathF.Max(0.01f, bounds.Size.Length()), MathF.Max(0.01f, bounds.Size.Length()));
        var palettes = new (Vector3 Colour, SurfaceFinish Finish)[meshes.Length][];
        for (var index = 0; index < meshes.Length; index++)
            palettes[index] = Array.ConvertAll(meshes[index].Colours, static one => (one.Colour.ToLinear(), one.Finish));
        if (height > LargeHeight)
            Parallel.For(0, height, FillRow);
        else
            for (var y = 0; y < height; y++)
                FillRow(y);
        return picture;

        void FillRow(int y)
        {
            for (var x = 0; x < width; x++)
                FillPixel(picture, x, y, scene, palettes);
        }
    }

    /// <summary>Returns the box around all objects that cast a shadow. Leaves out very large ones such as land, because the shadow map would become too
    /// coarse for the others.</summary>
    static Box3 FindShadowBounds(ReadOnlySpan<PlacedMesh> meshes)
    {
        var all = Box3.Empty;
        var small = Box3.Empty;
        foreach (var one in meshes)
        {
            var bounds = one.Mesh.Bounds.Transform(one.WorldMatrix);
            all = all.Union(bounds);
            if (MathF.Max(bounds.Size.X, bounds.Size.Z) < MaxCasterSize)
                small = small.Union(bounds);
        }

        return small.IsEmpty ? all : small;
    }

    static Matrix4x4 FindShadowView(in Box3 bounds, Vector3 sun)
    {
        var reach = MathF.Max(0.01f, bounds.Size.Length() * 0.52f);
        return new CameraView(bounds.Centre + sun * reach, -sun, 0, 0, reach * 2, reach * 2).GetViewProjectionMatrix(1);
    }

    void CastShadow(in PlacedMesh placedMesh, in Matrix4x4 toShadow)
    {
        var vertices = ProjectVertices(placedMesh, toShadow, ShadowSize, ShadowSize);
        var indices = placedMesh.Mesh.Indices;
        for (var index = 0; index < indices.Length; index += 3)
        {
            var a = vertices[indices[index]];
            var b = vertices[indices[index + 1]];
            var c = vertices[indices[index + 2]];
            if (TryFindDepth(a, b, c, out var depth))
                FillTriangle(a, b, c, depth, shadow, null, 0, ShadowSize, ShadowSize);
        }
    }

    void ProjectFaces(in PlacedMesh placedMesh, int meshIndex, in Matrix4x4 toPicture)
    {
        var vertices = ProjectVertices(placedMesh, toPicture, columns, rows);
        var indices = placedMesh.Mesh.Indices;
        var source = placedMesh.Mesh.Vertices;
        var turn = Matrix4x4.Invert(placedMesh.WorldMatrix, out var inverse) ? Matrix4x4.Transpose(inverse) : Matrix4x4.Identity;
        for (var index = 0; index < indices.Length; index += 3)
        {
            var a = vertices[indices[index]];
            var b = vertices[indices[index + 1]];
            var c = vertices[indices[index + 2]];
            var first = source[indices[index]];
            var second = source[indices[index + 1]];
            var third = source[indices[index + 2]];
            var normals = (Vector3.TransformNormal(first.Normal, turn),
                Vector3.TransformNormal(second.Normal, turn), Vector3.TransformNormal(third.Normal, turn));
            if (float.IsNaN(a.X) || float.IsNaN(b.X) || float.IsNaN(c.X))
                AddCut(placedMesh.WorldMatrix * toPicture, first, second, third, normals.Item1, meshIndex);
            else
                AddFace(a, b, c, normals, meshIndex, first.ColourIndex);
        }
    }

    void AddFace(Vector3 a, Vector3 b, Vector3 c, in (Vector3 A, Vector3 B, Vector3 C) normals, int meshIndex, byte slot)
    {
        if (!TryFindDepth(a, b, c, out var depth))
            return;

        if (faceCount == faces.Length)
            Array.Resize(ref faces, faceCount * 2);
        faces[faceCount] = new ProjectedTriangle
        {
            DepthPlaneEquation = depth,
            NormalXPlaneEquation = GetPlane(a, b, c, normals.A.X, normals.B.X, normals.C.X),
            NormalYPlaneEquation = GetPlane(a, b, c, normals.A.Y, normals.B.Y, normals.C.Y),
            NormalZPlaneEquation = GetPlane(a, b, c, normals.A.Z, normals.B.Z, normals.C.Z),
            MeshIndex = meshIndex,
            ColourIndex = slot,
        };
        FillTriangle(a, b, c, depth, depths, pixelFaces, faceCount, columns, rows);
        faceCount++;
    }

    /// <summary>Adds the visible part of a triangle that lies partly behind the viewer.</summary>
    void AddCut(in Matrix4x4 toPicture, in Vertex first, in Vertex second, in Vertex third, Vector3 normal, int meshIndex)
    {
        const float nearest = 0.5f;
        ReadOnlySpan<Vector4> points =
        [
            Vector4.Transform(new Vector4(first.Position, 1), toPicture),
            Vector4.Transform(new Vector4(second.Position, 1), toPicture),
            Vector4.Transform(new Vector4(third.Position, 1), toPicture),
        ];
        Span<Vector3> left = stackalloc Vector3[4];
        var count = 0;
        for (var index = 0; index < 3; index++)
        {
            var from = points[index];
            var to = points[(index + 1) % 3];
            if (from.W >= nearest)
                left[count++] = ToPixel(from, columns, rows);
            if (from.W >= nearest != to.W >= nearest)
                left[count++] = ToPixel(Vector4.Lerp(from, to, (nearest - from.W) / (to.W - from.W)), columns, rows);
        }

        for (var index = 2; index < count; index++)
            AddFace(left[0], left[index - 1], left[index], (normal, normal, normal), meshIndex, first.ColourIndex);
    }

    static Vector3 ToPixel(Vector4 point, int width, int height) =>
        new((point.X / point.W + 1) / 2 * width, (1 - point.Y / point.W) / 2 * height, point.Z / point.W);

    Vector3[] ProjectVertices(in PlacedMesh placedMesh, in Matrix4x4 toPicture, int width, int height)
    {
        var vertices = placedMesh.Mesh.Vertices;
        if (corners.Length < vertices.Length)
            corners = new Vector3[vertices.Length];
        var matrix = placedMesh.WorldMatrix * toPicture;
        for (var index = 0; index < vertices.Length; index++)
        {
            var point = Vector4.Transform(new Vector4(vertices[index].Position, 1), matrix);
            corners[index] = point.W <= 0 ? new Vector3(float.NaN) : ToPixel(point, width, height);
        }

        return corners;
    }

    /// <summary>Calculates the depth of a triangle as a plane: at the pixel (x, y), the depth is <paramref name="depth"/> · (x, y, 1). Returns false if the
    /// triangle faces away from the viewer.</summary>
    static bool TryFindDepth(Vector3 a, Vector3 b, Vector3 c, out Vector3 depth)
    {
        var area = (b.X - a.X) * (c.Y - a.Y) - (c.X - a.X) * (b.Y - a.Y);
        depth = default;
        if (!(area < -1e-6f))
            return false;

        depth = GetPlane(a, b, c, a.Z, b.Z, c.Z);
        return true;
    }

    /// <summary>Returns the plane through the values at three corners. The value at (x, y) is plane · (x, y, 1).</summary>
    static Vector3 GetPlane(Vector3 a, Vector3 b, Vector3 c, float atA, float atB, float atC)
    {
        var area = (b.X - a.X) * (c.Y - a.Y) - (c.X - a.X) * (b.Y - a.Y);
        var x = ((atB - atA) * (c.Y - a.Y) - (atC - atA) * (b.Y - a.Y)) / area;
        var y = ((atC - atA) * (b.X - a.X) - (atB - atA) * (c.X - a.X)) / area;
        return new Vector3(x, y, atA - x * a.X - y * a.Y);
    }

    static void FillTriangle(Vector3 a, Vector3 b, Vector3 c, Vector3 depth, float[] depths, int[]? owners, int owner, int width, int height)
    {
        var top = Math.Max(0, (int)MathF.Ceiling(MathF.Min(a.Y, MathF.Min(b.Y, c.Y)) - 0.5f));
        var bottom = Math.Min(height - 1, (int)MathF.Floor(MathF.Max(a.Y, MathF.Max(b.Y, c.Y)) - 0.5f));
        for (var row = top; row <= bottom; row++)
        {
            var y = row + 0.5f;
            var left = float.MaxValue;
            var right = float.MinValue;
            IncludeCrossing(a, b, y, ref left, ref right);
            IncludeCrossing(b, c, y, ref left, ref right);
            IncludeCrossing(c, a, y, ref left, ref right);
            var from = Math.Max(0, (int)MathF.Ceiling(left - 0.5f));
            var to = Math.Min(width - 1, (int)MathF.Ceiling(right - 0.5f) - 1);
            if (from > to)
                continue;
            var at = depth.X * (from + 0.5f) + depth.Y * y + depth.Z;
            var line = depths.AsSpan(row * width + from, to - from + 1);
            for (var index = 0; index < line.Length; index++, at += depth.X)
            {
                if (at >= line[index])
                    continue;
                line[index] = at;
                if (owners is not null)
                    owners[row * width + from + index] = owner;
            }
        }
    }

    static void IncludeCrossing(Vector3 from, Vector3 to, float y, ref float left, ref float right)
    {
        if (from.Y <= y == to.Y <= y)
            return;

        var x = from.X + (y - from.Y) / (to.Y - from.Y) * (to.X - from.X);
        left = MathF.Min(left, x);
        right = MathF.Max(right, x);
    }

    void FillPixel(Picture picture, int x, int y, in SceneShadingSettings scene, (Vector3 Colour, SurfaceFinish Finish)[][] palettes)
    {
        Span<int> seen = stackalloc int[samples * samples];
        Span<int> counts = stackalloc int[samples * samples];
        Span<Vector2> middles = stackalloc Vector2[samples * samples];
        var kinds = 0;
        var last = -1;
        var lastKind = 0;
        for (var row = y * samples; row < (y + 1) * samples; row++)
            for (var column = x * samples; column < (x + 1) * samples; column++)
            {
                var owner = pixelFaces[row * columns + column];
                if (owner < 0)
                    continue;
                if (owner == last)
                {
                    counts[lastKind]++;
                    middles[lastKind] += new Vector2(column + 0.5f, row + 0.5f);
                    continue;
                }

                var kind = kinds;
                while (kind > 0 && seen[kind - 1] != owner)
                    kind--;
                if (kind == 0)
                {
                    kind = ++kinds;
                    seen[kind - 1] = owner;
                    counts[kind - 1] = 0;
                    middles[kind - 1] = default;
                }

                counts[kind - 1]++;
                middles[kind - 1] += new Vector2(column + 0.5f, row + 0.5f);
                last = owner;
                lastKind = kind - 1;
            }

        if (kinds == 0)
            return;

        var light = Vector3.Zero;
        var covered = 0;
        var surroundings = new PixelLightSample { DepthBufferValue = float.NaN };
        for (var kind = 0; kind < kinds; kind++)
        {
            light += ShadePoint(faces[seen[kind]], middles[kind] / counts[kind], scene, palettes, ref surroundings) * counts[kind];
            covered += counts[kind];
        }

        light = Vector3.Clamp(light / covered, Vector3.Zero, Vector3.One) * 4096;
        var coverage = covered / (float)(samples * samples);
        var pixel = picture.Pixels.AsSpan((y * width + x) * 4, 4);
        for (var part = 0; part < 3; part++)
            pixel[part] = (byte)(screenValues[(int)light[part]] * coverage + 0.5f);
        pixel[3] = (byte)(coverage * 255 + 0.5f);
    }

    Vector3 ShadePoint(in ProjectedTriangle face, Vector2 at, in SceneShadingSettings scene,
        (Vector3 Colour, SurfaceFinish Finish)[][] palettes, ref PixelLightSample surroundings)
    {
        var (colour, finish) = palettes[face.MeshIndex][face.ColourIndex];
        if (finish == SurfaceFinish.Glow)
            return colour;

        var depth = face.GetDepth(at.X, at.Y);
        var place = Vector4.Transform(new Vector4(at.X / columns * 2 - 1, 1 - at.Y / rows * 2, depth, 1), scene.PictureToWorld);
        var world = new Vector3(place.X, place.Y, place.Z) / place.W;
        var normal = face.GetNormal(at.X, at.Y);
        if (finish == SurfaceFinish.Spotted)
            colour *= GetSpotFactor(world * scene.DirtSpotsPerMetre);
        if (!(MathF.Abs(depth - surroundings.DepthBufferValue) < scene.MinNormalisedOcclusionDepth))
            surroundings = new PixelLightSample
            {
                DepthBufferValue = depth,
                SunExposure = GetSunExposure(world + normal * scene.ShadowBias, scene.WorldToShadow),
                SkyExposure = GetSkyExposure(face, at, scene),
            };
        return scene.SurfaceShading.CalculateLitColour(colour, normal, surroundings.SunExposure, surroundings.SkyExposure, finish);
    }

    static float GetSpotFactor(Vector3 at)
    {
        var noise = MathF.Sin(at.X * 5.3f + MathF.Sin(at.Y * 3.1f) * 2)
            * MathF.Sin(at.Y * 4.7f + MathF.Sin(at.Z * 3.7f) * 2) * MathF.Sin(at.Z * 5.9f + MathF.Sin(at.X * 2.9f) * 2);
        return 1 - 0.5f * Math.Clamp((noise - 0.12f) * 9, 0, 1);
    }

    float GetSunExposure(Vector3 world, in Matrix4x4 toShadow)
    {
        var point = Vector3.Transform(world, toShadow);
        var x = (point.X + 1) / 2 * ShadowSize;
        var y = (1 - point.Y) / 2 * ShadowSize;
        var light = 0;
        for (var row = -2; row <= 2; row += 2)
            for (var column = -2; column <= 2; column += 2)
            {
                var atX = (int)(x + column * 1.3f);
                var atY = (int)(y + row * 1.3f);
                light += (uint)atX >= ShadowSize || (uint)atY >= ShadowSize || shadow[atY * ShadowSize + atX] > point.Z - 0.004f ? 1 : 0;
            }

        return light / 9f;
    }

    /// <summary>Returns how much of the sky's light reaches a point, from 0 to 1. Nearby objects in front of the surface take away some of this light, so
    /// that corners and joints are darker.</summary>
    float GetSkyExposure(in ProjectedTriangle face, Vector2 at, in SceneShadingSettings scene)
    {
        if (!scene.HasNoPerspective)
            return 1;

        var taken = 0f;
        for (var index = 0; index < occlusionOffsets.Length; index++)
        {
            var x = at.X + occlusionOffsets[index].X * columns;
            var y = at.Y + occlusionOffsets[index].Y * columns;
            if (x < 0 || y < 0 || x >= columns || y >= rows)
                continue;
            var before = face.GetDepth(x, y) - depths[(int)y * columns + (int)x];
            if (before > scene.MinNormalisedOcclusionDepth)
                taken += MathF.Max(0, 1 - before / scene.MaxNormalisedOcclusionDepth);
        }

        return 1 - taken / occlusionOffsets.Length * 0.75f;
    }

    // a triangle in the picture, with the planes that give its depth and its normal at each pixel
    struct ProjectedTriangle
    {
        public Vector3 DepthPlaneEquation, NormalXPlaneEquation, NormalYPlaneEquation, NormalZPlaneEquation;
        public int MeshIndex;
        public byte ColourIndex;

        public readonly float GetDepth(float pixelX, float pixelY) => DepthPlaneEquation.X * pixelX + DepthPlaneEquation.Y * pixelY + DepthPlaneEquation.Z;

        public readonly Vector3 GetNormal(float pixelX, float pixelY)
        {
            var at = new Vector3(pixelX, pixelY, 1);
            return Vector3.Normalize(new Vector3(Vector3.Dot(NormalXPlaneEquation, at),
                Vector3.Dot(NormalYPlaneEquation, at), Vector3.Dot(NormalZPlaneEquation, at)));
        }
    }

    readonly struct SceneShadingSettings(Lighting lighting, in CameraView view,
        in Matrix4x4 fromPicture, in Matrix4x4 toShadow, float dirtSpotsPerMetre, float size)
    {
        public readonly SurfaceShading SurfaceShading = new(lighting, -view.Direction);
        public readonly Matrix4x4 PictureToWorld = fromPicture, WorldToShadow = toShadow;
        public readonly float DirtSpotsPerMetre = dirtSpotsPerMetre;

        /// <summary>The smallest difference in depth at which an object darkens the surface behind it.</summary>
        public readonly float MinNormalisedOcclusionDepth = 0.004f * size / (view.Far - view.Near);

        /// <summary>The largest difference in depth at which an object still darkens the surface behind it.</summary>
        public readonly float MaxNormalisedOcclusionDepth = 0.16f * size / (view.Far - view.Near);

        /// <summary>The distance above a surface at which its shadow is looked up, so that it doesn't cast a shadow on itself.</summary>
        public readonly float ShadowBias = size * 0.009f;
        public readonly bool HasNoPerspective = view.VerticalFieldOfViewDegrees <= 0;
    }

    // how much light reaches the surface in a pixel; calculated only once for all triangles that have nearly the same depth there
    struct PixelLightSample
    {
        public float DepthBufferValue, SunExposure, SkyExposure;
    }
}
