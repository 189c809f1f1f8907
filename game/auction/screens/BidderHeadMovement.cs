namespace Vantor.UI;

/// <summary>
/// Moves the head in a bidder's portrait: it breathes, turns towards the person who bids or speaks, and ducks for a moment when its expression changes.
/// </summary>
public sealed class BidderHeadMovement : Component
{
    const float BreathDepth = 0.02f, BreathSpeed = 2.1f;

    /// <summary>How far the head leans, in degrees and in layout units.</summary>
    const float LeanDegrees = 4, LeanDistance = 5;

    /// <summary>How much of the remaining way the head moves in each step, when it leans in another direction.</summary>
    const float LeanFractionPerStep = 0.12f;

    /// <summary>How much lower the head is when its expression has just changed, as a fraction of its height, and how long it takes to rise again.</summary>
    const float DuckDepth = 0.16f, DuckSeconds = 0.3f;

    /// <summary>The direction on the screen in which the head leans, with a length from 0 to 1.</summary>
    Vector2 lean;
    Vector2 wantedLean, nextLean;
    double nextLeanTime = double.MaxValue, expressionChangeTime = double.MinValue;

    /// <summary>The progress of the breath at the start, in radians. It is different for each bidder, so that they don't breathe at the same time.</summary>
    public float BreathStart { get; set; }

    /// <param name="direction">The direction on the screen, with a length of at most 1. Zero for a head that looks straight ahead.</param>
    public void LeanTowards(Vector2 direction, float delaySeconds)
    {
        nextLean = direction;
        nextLeanTime = World.Time.ScaledSeconds + delaySeconds;
    }

    /// <summary>Lets the head duck for a moment, so that its new expression doesn't appear without a movement.</summary>
    public void DuckForNewExpression() => expressionChangeTime = World.Time.ScaledSeconds;

    protected override void OnStep()
    {
        if (World.Time.ScaledSeconds >= nextLeanTime)
            wantedLean = nextLean;
        lean = Vector2.Lerp(lean, wantedLean, LeanFractionPerStep);

        var breath = BreathDepth * MathF.Sin(World.Time.UnscaledAnimationSeconds * BreathSpeed + BreathStart);
        Object.LocalScale = new(1, 1 + breath - GetDuckDepth(), 1);
        Object.LocalEulerAngles = new(0, 0, -lean.X * LeanDegrees);
        Rect.AnchoredPosition = lean * LeanDistance;
    }

    /// <summary>Returns how much lower the head is now than usual, as a fraction of its height.</summary>
    float GetDuckDepth()
    {
        var progress = (float)((World.Time.ScaledSeconds - expressionChangeTime) / DuckSeconds);
        return progress >= 1 ? 0 : DuckDepth * (1 - Ease.BackOut.GetProgress(progress));
    }
}
