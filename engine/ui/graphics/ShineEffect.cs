namespace Engine;

/// <summary>Lets a band of light run over the graphic of its object, again and again.</summary>
public sealed class ShineEffect : Component
{
    /// <summary>Seconds of one run.</summary>
    public float Duration { get; set; } = 0.7f;

    /// <summary>Seconds from the begin of a run to the next.</summary>
    public float Interval { get; set; } = 3;

    /// <summary>Seconds by which it comes later than others.</summary>
    public float Delay { get; set; }

    Graphic? graphic;

    protected internal override void OnCreated() => graphic = Object.Get<Graphic>();

    protected internal override void OnStep()
    {
        var share = (float)((World.Time.UnscaledNow + Interval - Delay) % Interval) / Duration;
        graphic?.Light = share < 1 ? share : null;
    }

    protected internal override void OnDisabled() => graphic?.Light = null;
}
