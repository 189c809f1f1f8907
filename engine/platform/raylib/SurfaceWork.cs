namespace Engine.Platform;

/// <summary>What a program has to reckon for each pixel of a surface; there is one for each mixture that is ever seen.</summary>
/// <param name="Lamps">How many shine.</param>
/// <param name="HasMood">Whether there is dusk or greyness.</param>
readonly record struct SurfaceWork(Quality Quality, SurfaceKind Kind, int Lamps, bool HasMood, bool HasClouds, bool HasWater);
