namespace Vantor;

/// <summary>A visible beam of light: a soft cone that falls downwards.</summary>
public sealed class LightBeam : Component
{
    /// <summary>The length of the model in metres, from the lamp to the spot on the ground.</summary>
    public const float Length = 3;

    ModelView view = null!;

    /// <summary>The skin of the model, which gives the beam its colour.</summary>
    public string ModelSkin { get; set; } = "";

    /// <summary>How much the beam covers what is behind it, from 0 to 1.</summary>
    public float Strength { get; set; } = 0.16f;

    protected override void OnCreated() => view = Object.Add<ModelView>(one =>
    {
        one.ModelName = "light_beam";
        one.Skin = ModelSkin;
        one.CastsShadow = false;
        // the beam itself is bright, also at night
        one.Highlight = 0.5f;
    });

    protected override void OnEnabled() => SetBrightness(1);

    /// <param name="share">The brightness, from 0 (dark) to 1.</param>
    public void SetBrightness(float share) => view.WalkedDistance = 1 - Strength * share;
}
