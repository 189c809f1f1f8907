namespace Engine;

/// <summary>An sRGB colour with parts from 0 to 1, not premultiplied with its alpha.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static readonly Colour White = new(1, 1, 1);
    public static readonly Colour Black = new(0, 0, 0);
    public static readonly Colour Clear = new(0, 0, 0, 0);

    /// <summary>Reads "8FC46A", "#8FC46A" or, with alpha, "8FC46AFF".</summary>
    public static Colour FromHex(string text) =>
        TryParse(text, out var colour) ? colour : throw new FormatException($"\"{text}\" is no colour like 8FC46A");

    public static bool TryParse(ReadOnlySpan<char> text, out Colour colour)
    {
        text = text.TrimStart('#');
        colour = White;
        if (text.Length is not (6 or 8) || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var number))
            return false;
        if (text.Length == 6)
            number = number << 8 | 0xFF;
        colour = new Colour((number >> 24) / 255f, (number >> 16 & 255) / 255f, (number >> 8 & 255) / 255f, (number & 255) / 255f);
        return true;
    }

    /// <summary>Multiplies each part, as if one colour tinted the other.</summary>
    public static Colour operator *(Colour one, Colour other) => new(one.R * other.R, one.G * other.G, one.B * other.B, one.A * other.A);

    public Colour WithAlpha(float alpha) => this with { A = alpha };

    public static Colour Lerp(Colour from, Colour to, float share) => new(
        Maths.Lerp(from.R, to.R, share), Maths.Lerp(from.G, to.G, share), Maths.Lerp(from.B, to.B, share), Maths.Lerp(from.A, to.A, share));

    /// <summary>Converts the colour to linear light, in which colours are added and blended correctly.</summary>
    public Vector3 ToLinear() => new(ToLinear(R), ToLinear(G), ToLinear(B));

    public static Colour FromLinear(Vector3 light, float alpha = 1) => new(ToScreen(light.X), ToScreen(light.Y), ToScreen(light.Z), alpha);

    static float ToLinear(float value) => value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f);

    static float ToScreen(float value) => value <= 0.0031308f ? value * 12.92f : 1.055f * MathF.Pow(value, 1 / 2.4f) - 0.055f;

    public string ToHex() => $"{Part(R)}{Part(G)}{Part(B)}{(A < 1 ? Part(A) : "")}";

    static string Part(float value) => ((int)MathF.Round(Math.Clamp(value, 0, 1) * 255)).ToString("X2", CultureInfo.InvariantCulture);
}
