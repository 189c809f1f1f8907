namespace Oskel.UI.Components;

/// <summary>A text, perhaps a second one, and a picture that shows a state.</summary>
public class UITextImagePairComponent : Component
{
    public Text text = null!;
    public Text? subText;
    public Image? image;

    /// <summary>The picture of each state.</summary>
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
