namespace Vantor;

/// <summary>A visible cone of light that falls downwards from a lamp.</summary>
public sealed class LightCone : Component
{
    /// <summary>The length of the cone's 3D model in metres, from the lamp to the ground.</summary>
    public const float ModelLengthMetres = 3;

    ModelView view = null!;

    /// <summary>The name of the 3D model's skin, which gives the cone of light its colour.</summary>
    public string ColourVariantName { get; set; } = "";

    /// <summary>How much the cone of light covers the things behind it, from 0 to 1.</summary>
    public float MaxOpacity { get; set; } = 0.16f;

    protected override void OnCreated() => view = Object.Add<ModelView>(model =>
    {
        model.ModelName = "light_beam";
        model.SkinName = ColourVariantName;
        model.CastsShadow = false;

        // makes the cone of light look bright, even at night
        model.HighlightStrength = 0.5f;
    });

    protected override void OnEnabled() => SetBrightness(1);

    /// <param name="brightnessFraction">The brightness, from 0 (dark) to 1.</param>
    public void SetBrightness(float brightnessFraction) => view.Transparency = 1 - MaxOpacity * brightnessFraction;
}
