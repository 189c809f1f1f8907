namespace Vantor;

/// <summary>A short text that rises and fades.</summary>
public class TextualFeedbackFX : Component
{
    const float FadeSeconds = 0.2f;

    /// <summary>Minimum seconds per letter, so that long texts stay long enough to be read.</summary>
    const float MinSecondsPerLetter = 0.07f;

    public Text text = null!;
    public TypewriterTextUI typewriter = null!;

    /// <summary>True if the letters appear one after the other. An amount appears as a whole, because its first digits would be a wrong amount.</summary>
    public bool isTyped = true;

    /// <summary>Distance that the text rises, in units of the layout.</summary>
    public float verticalMovement = 80;

    /// <summary>Minimum number of seconds for which the text moves upwards.</summary>
    public float feedbackDuration = 3;

    /// <summary>True if the object returns to its pool after the text has disappeared. Otherwise it is only deactivated.</summary>
    public bool doDespawn = true;

    readonly Listeners listeners = new();
    bool alreadyDespawned = true;

    protected override void OnEnabled() => listeners.Add<TriggerDestroyParticleTextualFeedbacks>(_ => DoDespawn());

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        DoDespawn();
    }

    /// <summary>Shows a text that rises from a world position.</summary>
    /// <param name="initialDelay">Seconds before the text begins to rise.</param>
    public void InitializeAndPlay(string textToShow, Vector3 origin, Colour textColor,
        float initialDelay = 0, Action? onDisappearAction = null, bool doDespawn = true)
    {
        // the previous text may still be rising or fading
        StopAllRoutines();
        World.Tweens.Kill(Object);
        World.Tweens.Kill(text);

        alreadyDespawned = false;
        this.doDespawn = doDespawn;
        Object.Position = origin;
        text.Tint = textColor;
        typewriter.ShowText(textToShow, withAnimation: isTyped);

        var riseSeconds = MathF.Max(feedbackDuration, MinSecondsPerLetter * text.LetterCount);
        var finalPosition = Object.LocalPosition + new Vector3(0, verticalMovement, 0);
        Object.TweenLocalPosition(finalPosition, riseSeconds, delay: initialDelay).OnEnd = Disappear;
    }

    /// <summary>Fades the whole text, then removes it. Single letters never disappear first, because the rest of an amount would be a wrong amount.</summary>
    void Disappear()
    {
        if (!alreadyDespawned)
            text.TweenTint(text.Tint.WithAlpha(0), FadeSeconds).OnEnd = DoDespawn;
    }

    /// <summary>Removes the text, unless it has already been removed.</summary>
    void DoDespawn()
    {
        if (alreadyDespawned)
            return;

        alreadyDespawned = true;
        World.Tweens.Kill(Object);
        if (doDespawn)
            Object.ReturnToPool();
        else
            Object.SetActive(false);
    }
}
