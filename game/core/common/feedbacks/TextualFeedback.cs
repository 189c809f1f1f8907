namespace Vantor.Feedbacks;

/// <summary>Shows a short text that rises from an element.</summary>
public class TextualFeedback : BaseFeedback
{
    public PooledTemplate<TextualFeedbackFX> textualPrefab = null!;

    /// <summary>The element from which the text rises. It also becomes the text's parent.</summary>
    public SceneObject content = null!;

    public Vector3 offset;
    public LocalizedText localizedString;
    public Colour color = Colour.White;

    public override void PlayFeedback()
    {
        var risingText = textualPrefab.Take(content);
        risingText.InitializeAndPlay(localizedString.GetText(), content.Position + offset, color);
    }

    public override void StopFeedback() { }
}
