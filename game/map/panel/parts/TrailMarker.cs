namespace Vantor;

/// <summary>Marker for one pin of the main trail, in the small row that shows how far the player has come.</summary>
public class TrailMarker : Component
{
    const float Width = 35, Height = 31;

    public static readonly PooledTemplate<TrailMarker> Template = new("stop", Build);

    public Text numberText = null!;
    public Image markerImage = null!, checkImage = null!;

    BoxGraphic disc = null!;

    public void SetNumber(int number) => numberText.Content = HelperConvertAndFormat.FormatNumber(number);

    /// <summary>Shows a picture instead of the number; null shows the number.</summary>
    public void SetSprite(Picture? sprite)
    {
        markerImage.Picture = sprite;
        markerImage.Object.SetActive(sprite is not null);
        numberText.Object.SetActive(sprite is null);
    }

    public void SetCheck(bool doShow) => checkImage.Object.SetActive(doShow);

    /// <param name="isHere">True for the pin whose panel is open.</param>
    public void Fill(GameplayPinData stop, bool isOpen, bool isDone, bool isHere)
    {
        SetNumber(stop.progressionPinNumber);
        SetSprite(isOpen || isHere ? null : Icons.Get("lock"));
        SetCheck(isDone);
        disc.Style = isHere ? Theme.StopReached : isOpen ? Theme.StopPassed : Theme.StopAhead;
        Object.LocalScale = new(isHere ? 1.12f : 0.9f);
    }

    static TrailMarker Build(SceneObject row)
    {
        var home = row.Child("stop").SetSize(Width, Height);
        return home.Add<TrailMarker>(marker =>
        {
            marker.disc = home.Add<BoxGraphic>(static shape => shape.CatchesTouches = false);
            marker.numberText = home.Text("", Theme.TextOnColour(15, Theme.OrangeEdge) with { Wraps = false });
            marker.numberText.Object.FillParent(2);
            marker.markerImage = home.Icon("lock");
            marker.markerImage.Object.PinAt(new(0.5f), new(18), new(0, 1));
            marker.checkImage = home.Icon("check_circle");
            marker.checkImage.Object.PinAt(new(1, 0), new(16), new(5, -4));
        });
    }
}
