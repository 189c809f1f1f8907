namespace Engine;

public sealed partial class SoftwareRenderer
{
    // how far behind the surface in the shadow map a point can be and still count as part of this surface
    const float ShadowMapTolerance = 0.004f;

    // the number of steps between black and white in which linear light is converted
    const int LightSteps = 4096;

    // the places around a pixel that are searched for objects which darken it, as fractions of the picture's width
    static readonly Vector2[] occlusionOffsets = CreateOcclusionOffsets();

    // converts linear light, in steps, to the byte that the screen needs
    static readonly byte[] screenValues =
        [.. Enumerable.Range(0, LightSteps + 1).Select(static step => (byte)(Colour.FromLinear(new Vector3(step / (float)LightSteps)).R * 255 + 0.5f))];

    /// <summary>Returns places in 12 directions around a pixel, alternately near and far away.</summary>
    static Vector2[] CreateOcclusionOffsets()
    {
        // as fractions of the picture's width
        const float nearDistance = 0.018f, farDistance = 0.042f;

        var offsets = new Vector2[12];
        for (var index = 0; index < offsets.Length; index++)
        {
            var angle = index * MathF.Tau / 12;
            var distance = index % 2 == 0 ? nearDistance : farDistance;
            offsets[index] = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * distance;
        }

        return offsets;
    }

    /// <summary>Calculates the colour of a pixel. Each triangle that is visible in the pixel is shaded only once, in the middle of its samples.</summary>
    void ShadePixel(Picture picture, int x, int y, in SceneShadingSettings settings)
    {
        Span<SampleGroup> groups = stackalloc SampleGroup[samplesPerPixel];
        var groupCount = GroupSamples(x, y, groups);
        if (groupCount == 0)
            return;

        var lightSum = Vector3.Zero;
        var coveredSamples = 0;
        var lastExposure = LightExposure.NotCalculated;
        for (var index = 0; index < groupCount; index++)
        {
            var group = groups[index];
            var position = group.PositionSum / group.SampleCount;
            lightSum += ShadePoint(triangles[group.TriangleIndex], position, settings, ref lastExposure) * group.SampleCount;
            coveredSamples += group.SampleCount;
        }

        var pixel = picture.Pixels.AsSpan((y * width + x) * 4, 4);
        WritePixel(pixel, lightSum / coveredSamples, coverage: coveredSamples / (float)samplesPerPixel);
    }

    /// <summary>Converts linear light to the red, green, blue and alpha of a pixel.</summary>
    /// <param name="coverage">How much of the pixel is covered, from 0 (transparent) to 1.</param>
    static void WritePixel(Span<byte> pixel, Vector3 light, float coverage)
    {
        var lightInSteps = Vector3.Clamp(light, Vector3.Zero, Vector3.One) * LightSteps;
        for (var channel = 0; channel < 3; channel++)
            pixel[channel] = (byte)(screenValues[(int)lightInSteps[channel]] * coverage + 0.5f);
        pixel[3] = (byte)(coverage * 255 + 0.5f);
    }

    /// <summary>Groups the samples of a pixel by the triangle that they show. Returns the number of groups, which is 0 for the background.</summary>
    int GroupSamples(int x, int y, Span<SampleGroup> groups)
    {
        var groupCount = 0;
        var group = -1;
        for (var row = y * samplesPerPixelSide; row < (y + 1) * samplesPerPixelSide; row++)
            for (var column = x * samplesPerPixelSide; column < (x + 1) * samplesPerPixelSide; column++)
            {
                var triangleIndex = sampleBuffer.Triangles[row * columnCount + column];
                if (triangleIndex < 0)
                    continue;

                // mostly, the previous sample shows the same triangle
                if (group < 0 || groups[group].TriangleIndex != triangleIndex)
                    group = FindOrAddGroup(groups, ref groupCount, triangleIndex);
                groups[group].SampleCount++;
                groups[group].PositionSum += new Vector2(column + 0.5f, row + 0.5f);
            }

        return groupCount;
    }

    /// <summary>Returns the index of the group of samples that show a triangle.</summary>
    static int FindOrAddGroup(Span<SampleGroup> groups, ref int groupCount, int triangleIndex)
    {
        for (var index = 0; index < groupCount; index++)
            if (groups[index].TriangleIndex == triangleIndex)
                return index;

        groups[groupCount] = new SampleGroup { TriangleIndex = triangleIndex };
        return groupCount++;
    }

    /// <summary>Returns the colour of a triangle at a position in the picture, in linear light.</summary>
    /// <param name="lastExposure">The light that reaches the last point of the same pixel. To save time, a point with nearly the same depth uses it
    /// again.</param>
    Vector3 ShadePoint(in ProjectedTriangle triangle, Vector2 position, in SceneShadingSettings settings, ref LightExposure lastExposure)
    {
        var (colour, finish) = settings.Palettes[triangle.MeshIndex][triangle.ColourIndex];
        if (finish == SurfaceFinish.Glow)
            return colour;

        var depth = triangle.GetDepth(position.X, position.Y);
        var normal = triangle.GetNormal(position.X, position.Y);
        var worldPosition = GetWorldPosition(position, depth, settings.PictureToWorld);
        if (finish == SurfaceFinish.Spotted)
            colour *= GetSpotFactor(worldPosition * settings.DirtSpotsPerMetre);

        var hasSameExposure = MathF.Abs(depth - lastExposure.Depth) < settings.MinOcclusionDepth;
        if (!hasSameExposure)
            lastExposure = new LightExposure
            {
                Depth = depth,
                Sun = GetSunExposure(worldPosition + normal * settings.ShadowBias, settings.WorldToShadowMap),
                Sky = GetSkyExposure(triangle, position, settings),
            };
        return settings.SurfaceShading.CalculateLitColour(colour, normal, lastExposure.Sun, lastExposure.Sky, finish);
    }

    /// <summary>Converts a position in the picture, counted in samples, to a position in the world.</summary>
    Vector3 GetWorldPosition(Vector2 position, float depth, in Matrix4x4 pictureToWorld)
    {
        // the corners of the projected picture are at -1 and 1
        var projectedPoint = new Vector4(position.X / columnCount * 2 - 1, 1 - position.Y / rowCount * 2, depth, 1);
        var worldPoint = Vector4.Transform(projectedPoint, pictureToWorld);
        return new Vector3(worldPoint.X, worldPoint.Y, worldPoint.Z) / worldPoint.W;
    }

    /// <summary>Returns how bright a surface with dark spots is at a position: from 0.5 in a spot to 1 beside it.</summary>
    static float GetSpotFactor(Vector3 position)
    {
        var noise = MathF.Sin(position.X * 5.3f + MathF.Sin(position.Y * 3.1f) * 2)
            * MathF.Sin(position.Y * 4.7f + MathF.Sin(position.Z * 3.7f) * 2)
            * MathF.Sin(position.Z * 5.9f + MathF.Sin(position.X * 2.9f) * 2);
        return 1 - 0.5f * Math.Clamp((noise - 0.12f) * 9, 0, 1);
    }

    /// <summary>Returns how much of the sun's light reaches a point, from 0 to 1. The shadow map is read at nine places around the point, so that shadows have
    /// soft edges.</summary>
    float GetSunExposure(Vector3 worldPosition, in Matrix4x4 worldToShadowMap)
    {
        var point = Vector3.Transform(worldPosition, worldToShadowMap);
        var x = (point.X + 1) / 2 * ShadowMapSize;
        var y = (1 - point.Y) / 2 * ShadowMapSize;

        // three rows of three places
        const float pixelsBetweenPlaces = 2.6f;
        var sunlitPlaces = 0;
        for (var stepsDown = -1; stepsDown <= 1; stepsDown++)
            for (var stepsRight = -1; stepsRight <= 1; stepsRight++)
            {
                var column = (int)(x + stepsRight * pixelsBetweenPlaces);
                var row = (int)(y + stepsDown * pixelsBetweenPlaces);

                // there is nothing outside the map that could cast a shadow
                var isOnMap = column is >= 0 and < ShadowMapSize && row is >= 0 and < ShadowMapSize;
                if (!isOnMap || shadowMap.Depths[row * ShadowMapSize + column] > point.Z - ShadowMapTolerance)
                    sunlitPlaces++;
            }

        return sunlitPlaces / 9f;
    }

    /// <summary>Returns how much of the sky's light reaches a point, from 0 to 1. Nearby objects in front of the surface take away some of this light, so
    /// that corners and joints are darker.</summary>
    float GetSkyExposure(in ProjectedTriangle triangle, Vector2 position, in SceneShadingSettings settings)
    {
        // the differences in depth below are only comparable in a view without perspective
        if (settings.HasPerspective)
            return 1;

        // a quarter of the light reaches even the darkest corner
        const float maxDarkening = 0.75f;

        var occlusion = 0f;
        foreach (var offset in occlusionOffsets)
        {
            var x = position.X + offset.X * columnCount;
            var y = position.Y + offset.Y * columnCount;
            if (x < 0 || y < 0 || x >= columnCount || y >= rowCount)
                continue;

            // how far another object lies in front of this triangle's plane
            var depthInFront = triangle.GetDepth(x, y) - sampleBuffer.Depths[(int)y * columnCount + (int)x];
            if (depthInFront > settings.MinOcclusionDepth)
                occlusion += MathF.Max(0, 1 - depthInFront / settings.MaxOcclusionDepth);
        }

        return 1 - occlusion / occlusionOffsets.Length * maxDarkening;
    }

    /// <summary>The samples of a pixel that show the same triangle.</summary>
    struct SampleGroup
    {
        public int TriangleIndex, SampleCount;
        public Vector2 PositionSum;
    }

    /// <summary>How much light of the sun and the sky reaches a surface, from 0 to 1, and the depth of that surface in the picture.</summary>
    struct LightExposure
    {
        /// <summary>Its depth isn't a number, so it differs from that of every surface.</summary>
        public static LightExposure NotCalculated => new() { Depth = float.NaN };

        public float Depth, Sun, Sky;
    }

    /// <summary>A colour in linear light.</summary>
    readonly record struct SurfaceColour(Vector3 Colour, SurfaceFinish Finish);

    readonly struct SceneShadingSettings(Lighting lighting, in CameraView view,
        in Matrix4x4 pictureToWorld, in Matrix4x4 worldToShadowMap, SurfaceColour[][] palettes, float sceneSize)
    {
        public readonly SurfaceShading SurfaceShading = new(lighting, -view.Direction);
        public readonly Matrix4x4 PictureToWorld = pictureToWorld, WorldToShadowMap = worldToShadowMap;

        /// <summary>The colours of each mesh.</summary>
        public readonly SurfaceColour[][] Palettes = palettes;
        public readonly float DirtSpotsPerMetre = SameMeshGroup.DirtSpotsPerModel / sceneSize;

        /// <summary>The smallest difference in depth at which an object darkens the surface behind it.</summary>
        public readonly float MinOcclusionDepth = 0.004f * sceneSize / (view.Far - view.Near);

        /// <summary>The largest difference in depth at which an object still darkens the surface behind it.</summary>
        public readonly float MaxOcclusionDepth = 0.16f * sceneSize / (view.Far - view.Near);

        /// <summary>The distance above a surface at which its shadow is looked up, so that it doesn't cast a shadow on itself.</summary>
        public readonly float ShadowBias = sceneSize * 0.009f;
        public readonly bool HasPerspective = view.HasPerspective;
    }
}
