namespace Vantor;

/// <summary>Light that is seen in the air: a soft cone that falls from its place.</summary>
public sealed class LightBeam : Component
{
    /// <summary>Metres from its lamp to its spot, which is a metre around.</summary>
    public const float Length = 3;

    ModelView view = null!;

    /// <summary>One of the skins of its model.</summary>
    public string Tone { get; set; } = "";

    /// <summary>How much of what lies behind it is covered.</summary>
    public float Strength { get; set; } = 0.16f;

    protected override void OnCreated() => view = Object.Add<ModelView>(one =>
    {
        one.ModelName = "light_beam";
        one.Skin = Tone;
        one.CastsShadow = false;
        // it is light itself, also at night
        one.Highlight = 0.5f;
    });

    protected override void OnEnabled() => Show(1);

    /// <param name="share">0 is dark.</param>
    public void Show(float share) => view.Stride = 1 - Strength * share;
}
