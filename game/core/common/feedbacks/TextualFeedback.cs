namespace Vantor.Feedbacks;

/// <summary>Lets a few words rise from an element.</summary>
public class TextualFeedback : BaseFeedback
{
    public Template<TextualFeedbackFX> textualPrefab = null!;

    /// <summary>Where they rise, and what they belong to.</summary>
    public SceneObject content = null!;

    public Vector3 offset;
    public LocalizedText localizedString;
    public Colour color = Colour.White;

    public override void PlayFeedback() => textualPrefab.Take(content).InitializeAndPlay(localizedString.Get(), content.Position + offset, color);

    public override void StopFeedback() { }
}
