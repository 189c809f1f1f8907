namespace Engine;

/// <summary>A band of light that runs over the graphic of its object, again and again.</summary>
public sealed class ShineEffect : Component
{
    /// <summary>Seconds that the light takes to cross the graphic.</summary>
    public float CrossingSeconds { get; set; } = 0.7f;

    /// <summary>Seconds from the start of one band of light to the start of the next.</summary>
    public float SecondsBetweenStarts { get; set; } = 3;

    /// <summary>Seconds by which the light is delayed, so that several effects with the same interval don't shine at the same moment.</summary>
    public float PhaseOffsetSeconds { get; set; }

    Graphic? graphic;

    protected internal override void OnCreated() => graphic = Object.Get<Graphic>();

    protected internal override void OnStep()
    {
        // one whole interval is added, because the time would otherwise be negative at first
        var delayedSeconds = World.Time.UnscaledSeconds + SecondsBetweenStarts - PhaseOffsetSeconds;
        var secondsSinceLastStart = (float)(delayedSeconds % SecondsBetweenStarts);

        var position = secondsSinceLastStart / CrossingSeconds;
        var isCrossing = position < 1;
        graphic?.ShinePosition = isCrossing ? position : null;
    }

    protected internal override void OnDisabled() => graphic?.ShinePosition = null;
}
