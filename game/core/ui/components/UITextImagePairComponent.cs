namespace Oskel.UI.Components;

/// <summary>Shows a text, an optional second text, and one of several pictures.</summary>
public class UITextImagePairComponent : Component
{
    public Text text = null!;
    public Text? subText;
    public Image? image;

    /// <summary>The pictures that can be shown. The parameter "state" of <see cref="Set"/> is an index in this list.</summary>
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
