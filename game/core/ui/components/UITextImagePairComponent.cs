namespace Oskel.UI.Components;

/// <summary>A text with an optional second text, and an optional picture that depends on a state.</summary>
public class UITextImagePairComponent : Component
{
    public Text text = null!;
    public Text? subText;
    public Image? image;

    /// <summary>The picture for each state.</summary>
    public Picture?[] imageStates = [];

    public void Set(string text, string subText = "", int state = 0)
    {
        this.text.Content = text;
        if (this.subText is not null)
            this.subText.Content = subText;
        if (image is not null)
            image.Picture = imageStates[state];
    }
}
