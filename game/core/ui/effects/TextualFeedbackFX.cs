namespace Vantor;

/// <summary>A few words that write themselves, rise and disappear.</summary>
public class TextualFeedbackFX : Component
{
    const float LongestDisappearance = 2, Fades = 0.2f;

    /// <summary>Seconds in which a letter is read: many words stay longer than their rise takes.</summary>
    const float ReadingLetter = 0.07f;

    public Text text = null!;
    public TypewriterTextUI typewriter = null!;

    /// <summary>How far it rises, in the world.</summary>
    public float verticalMovement = 80;

    /// <summary>Seconds of the rise, at least.</summary>
    public float feedbackDuration = 3;

    /// <summary>Gives the object back to its pool at the end; else it is only switched off.</summary>
    public bool doDespawn = true;

    readonly Listeners listeners = new();
    bool alreadyDespawned = true;

    protected override void OnCreated() => typewriter.onTextDisappeared.Add(DoDespawn);

    protected override void OnEnabled() => listeners.Add<TriggerDestroyParticleTextualFeedbacks>(_ => DoDespawn());

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        DoDespawn();
    }

    public void InitializeAndPlay(string textToShow, Vector3 origin, Colour textColor, float initialDelay = 0, Action? onDisappearAction = null, bool doDespawn = true)
    {
        StopAllRoutines();
        World.Tweens.Kill(Object);
        // its last words may still be fading
        World.Tweens.Kill(text);
        (alreadyDespawned, this.doDespawn) = (false, doDespawn);
        Object.Position = origin;
        text.Tint = textColor;
        typewriter.ShowText(textToShow, withAnimation: true);
        Object.TweenPosition(origin + new Vector3(0, verticalMovement, 0), MathF.Max(feedbackDuration, ReadingLetter * text.Letters), delay: initialDelay).OnEnd = Disappear;
    }

    void Disappear()
    {
        if (alreadyDespawned)
            return;
        typewriter.StartDisappearingText();
        // what is left of a sentence reads like another one
        text.TweenTint(text.Tint.WithAlpha(0), Fades);
        CallLater(LongestDisappearance, DoDespawn);
    }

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
