namespace Engine;

/// <summary>A colour in the sRGB colour space. Its components range from 0 to 1 and aren't premultiplied with alpha.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static readonly Colour White = new(1, 1, 1);
    public static readonly Colour Black = new(0, 0, 0);
    public static readonly Colour Transparent = new(0, 0, 0, 0);

    /// <summary>Reads "8FC46A", "#8FC46A" or, with alpha, "8FC46AFF".</summary>
    public static Colour FromHex(string text) =>
        TryParse(text, out var colour) ? colour : throw new FormatException($"\"{text}\" is no colour like 8FC46A");

    /// <summary>Reads a colour like <see cref="FromHex"/>. Returns false if the text is none.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Colour colour)
    {
        text = text.TrimStart('#');
        colour = White;
        var hasAlpha = text.Length == 8;
        if (!hasAlpha && text.Length != 6)
            return false;
        if (!uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var number))
            return false;

        // without alpha, the colour is opaque
        if (!hasAlpha)
            number = number << 8 | 0xFF;
        colour = new Colour(GetComponent(number, 24), GetComponent(number, 16), GetComponent(number, 8), GetComponent(number, 0));
        return true;
    }

    /// <summary>Returns the value of 8 bits of a number as a fraction from 0 to 1.</summary>
    static float GetComponent(uint number, int firstBit) => (number >> firstBit & 255) / 255f;

    /// <summary>Multiplies two colours component by component, so that one tints the other.</summary>
    public static Colour operator *(Colour left, Colour right) => new(left.R * right.R, left.G * right.G, left.B * right.B, left.A * right.A);

    public Colour WithAlpha(float alpha) => this with { A = alpha };

    public static Colour Lerp(Colour from, Colour to, float progress) => new(
        Maths.Lerp(from.R, to.R, progress), Maths.Lerp(from.G, to.G, progress), Maths.Lerp(from.B, to.B, progress), Maths.Lerp(from.A, to.A, progress));

    /// <summary>Converts the colour to linear light, in which colours are added and blended correctly.</summary>
    public Vector3 ToLinear() => new(ToLinear(R), ToLinear(G), ToLinear(B));

    public static Colour FromLinear(Vector3 light, float alpha = 1) => new(ToSrgb(light.X), ToSrgb(light.Y), ToSrgb(light.Z), alpha);

    static float ToLinear(float value) => value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f);

    static float ToSrgb(float value) => value <= 0.0031308f ? value * 12.92f : 1.055f * MathF.Pow(value, 1 / 2.4f) - 0.055f;

    public string ToHex() => $"{ToHexPart(R)}{ToHexPart(G)}{ToHexPart(B)}{(A < 1 ? ToHexPart(A) : "")}";

    static string ToHexPart(float value) => ((int)MathF.Round(Math.Clamp(value, 0, 1) * 255)).ToString("X2", CultureInfo.InvariantCulture);
}
