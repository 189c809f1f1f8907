namespace Vantor;

/// <summary>Small marker for one pin of the main trail. A row of these markers shows how far the player has come.</summary>
public class TrailMarker : Component
{
    const float Width = 35, Height = 31;

    public static readonly PooledTemplate<TrailMarker> Template = new("stop", Build);

    public Text numberText = null!;
    public Image markerImage = null!, checkImage = null!;

    BoxGraphic disc = null!;

    public void SetNumber(int number) => numberText.Content = HelperConvertAndFormat.FormatNumber(number);

    /// <summary>Shows a picture in place of the number, or the number if the picture is null.</summary>
    public void SetSprite(Picture? sprite)
    {
        markerImage.Picture = sprite;
        markerImage.Object.SetActive(sprite is not null);
        numberText.Object.SetActive(sprite is null);
    }

    public void SetCheck(bool doShow) => checkImage.Object.SetActive(doShow);

    /// <param name="isSelected">True for the pin whose panel is open.</param>
    public void Fill(GameplayPinData pin, bool isUnlocked, bool isCompleted, bool isSelected)
    {
        SetNumber(pin.progressionPinNumber);
        SetSprite(isUnlocked || isSelected ? null : Icons.Get("lock"));
        SetCheck(isCompleted);
        disc.Style = isSelected ? Theme.StopReached : isUnlocked ? Theme.StopPassed : Theme.StopAhead;
        Object.LocalScale = new(isSelected ? 1.12f : 0.9f);
    }

    static TrailMarker Build(SceneObject parent)
    {
        var root = parent.Child("stop").SetSize(Width, Height);
        return root.Add<TrailMarker>(marker =>
        {
            marker.disc = root.Add<BoxGraphic>(static shape => shape.CatchesTouches = false);
            marker.numberText = root.Text("", Theme.TextOnColour(15, Theme.OrangeEdge) with { Wraps = false });
            marker.numberText.Object.FillParent(2);
            marker.markerImage = root.Icon("lock");
            marker.markerImage.Object.PinAt(new(0.5f), new(18), new(0, 1));
            marker.checkImage = root.Icon("check_circle");
            marker.checkImage.Object.PinAt(new(1, 0), new(16), new(5, -4));
        });
    }
}
