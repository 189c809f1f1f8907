namespace Engine;

/// <summary>Calculates the colour of a surface in the light. The shaders of the graphics card use the same formula.</summary>
readonly struct SurfaceShading(Lighting lighting, Vector3 towardsEye)
{
    readonly Vector3 towardsEye = towardsEye;
    readonly Vector3 sunDirection = lighting.SunDirection;

    readonly Vector3 sunLight = lighting.LinearSunLight;
    readonly Vector3 skyLight = lighting.LinearSkyLight;
    readonly Vector3 groundLight = lighting.LinearGroundLight;

    /// <summary>Returns the colour in which a surface appears to the viewer, in linear light.</summary>
    /// <param name="surfaceColour">The surface's own colour in linear light.</param>
    /// <param name="sunExposure">0 in full shadow, 1 in the sun.</param>
    /// <param name="skyExposure">How much of the sky's light reaches the surface, from 0 to 1.</param>
    public Vector3 CalculateLitColour(Vector3 surfaceColour, Vector3 normal, float sunExposure, float skyExposure, SurfaceFinish finish)
    {
        if (finish == SurfaceFinish.Glow)
            return surfaceColour;

        // a surface that faces upwards is lit by the sky, and one that faces downwards by the ground
        var directLight = sunLight * (MathF.Max(0, Vector3.Dot(normal, sunDirection)) * sunExposure);
        var ambientLight = Vector3.Lerp(groundLight, skyLight, normal.Y * 0.5f + 0.5f) * skyExposure;
        var colour = surfaceColour * (directLight + ambientLight);
        if (finish is SurfaceFinish.Shiny or SurfaceFinish.Water)
            colour += GetReflection(normal, sunExposure);
        return SoftenBrightness(colour);
    }

    /// <summary>Returns the light of the sun and the sky that a shiny surface reflects towards the viewer.</summary>
    Vector3 GetReflection(Vector3 normal, float sunExposure)
    {
        const float SunSharpness = 48, SunStrength = 0.55f, SkyStrengthFromFront = 0.05f, AddedSkyStrengthFromSide = 0.35f;

        // the sun is reflected where the surface faces the middle between sun and viewer
        var middleDirection = Vector3.Normalize(sunDirection + towardsEye);
        var sunReflection = MathF.Pow(MathF.Max(0, Vector3.Dot(normal, middleDirection)), SunSharpness) * sunExposure;

        // the sky is reflected most where the viewer looks along the surface: 0 from the front, 1 from the side
        var slant = 1 - MathF.Max(0, Vector3.Dot(normal, towardsEye));
        var skyReflection = slant * slant * slant * AddedSkyStrengthFromSide + SkyStrengthFromFront;
        return sunLight * sunReflection * SunStrength + skyLight * skyReflection;
    }

    /// <summary>Compresses bright colours gently instead of cutting them off.</summary>
    static Vector3 SoftenBrightness(Vector3 light) => new(SoftenBrightness(light.X), SoftenBrightness(light.Y), SoftenBrightness(light.Z));

    static float SoftenBrightness(float light) => light <= 0.75f ? light : 1 - 0.0625f / (light - 0.5f);
}
