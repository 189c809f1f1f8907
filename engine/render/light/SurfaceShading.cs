namespace Engine;

/// <summary>Calculates the colour of a surface in the light. The shaders of the graphics card use the same formula.</summary>
readonly struct SurfaceShading(Lighting lighting, Vector3 towardsEye)
{
    readonly Vector3 sunDirection = lighting.SunDirection;
    readonly Vector3 sun = lighting.SunColour.ToLinear() * lighting.SunStrength;
    readonly Vector3 sky = lighting.SkyColour.ToLinear() * lighting.SkyStrength;
    readonly Vector3 ground = lighting.GroundColour.ToLinear() * lighting.SkyStrength * 0.62f;
    readonly Vector3 towardsEye = towardsEye;

    /// <summary>Returns the colour in which a surface appears to the viewer, in linear light.</summary>
    /// <param name="surfaceColour">The surface's own colour in linear light.</param>
    /// <param name="sunExposure">0 in full shadow, 1 in the sun.</param>
    /// <param name="skyExposure">How much of the sky's light reaches the surface, from 0 to 1.</param>
    public Vector3 CalculateLitColour(Vector3 surfaceColour, Vector3 normal, float sunExposure, float skyExposure, SurfaceFinish finish)
    {
        if (finish == SurfaceFinish.Glow)
            return surfaceColour;

        var facing = MathF.Max(0, Vector3.Dot(normal, sunDirection)) * sunExposure;
        var result = surfaceColour * (sun * facing + Vector3.Lerp(ground, sky, normal.Y * 0.5f + 0.5f) * skyExposure);
        if (finish is SurfaceFinish.Shiny or SurfaceFinish.Water)
        {
            var shine = MathF.Pow(MathF.Max(0, Vector3.Dot(normal, Vector3.Normalize(sunDirection + towardsEye))), 48) * sunExposure;
            var edge = 1 - MathF.Max(0, Vector3.Dot(normal, towardsEye));
            result += sun * shine * 0.55f + sky * (edge * edge * edge * 0.35f + 0.05f);
        }

        return SoftenBrightness(result);
    }

    /// <summary>Compresses bright colours gently instead of cutting them off.</summary>
    static Vector3 SoftenBrightness(Vector3 light) => new(SoftenBrightness(light.X), SoftenBrightness(light.Y), SoftenBrightness(light.Z));

    static float SoftenBrightness(float light) => light <= 0.75f ? light : 1 - 0.0625f / (light - 0.5f);
}
