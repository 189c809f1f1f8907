namespace Vantor;

/// <summary>Small marker for one map pin of the main trail. A row of these markers shows how far the player has come.</summary>
public class TrailMarker : Component
{
    const float MarkerWidth = 35, MarkerHeight = 31;

    public static readonly PooledTemplate<TrailMarker> MarkerTemplate = new("stop", Build);

    public Text numberText = null!;
    public Image markerImage = null!, checkImage = null!;

    BoxGraphic background = null!;

    public void SetNumber(int number) => numberText.Content = HelperConvertAndFormat.FormatNumber(number);

    /// <summary>Shows a picture in the marker. If the picture is null, shows the map pin's number instead.</summary>
    public void SetSprite(Picture? sprite)
    {
        markerImage.Picture = sprite;
        markerImage.Object.SetActive(sprite is not null);
        numberText.Object.SetActive(sprite is null);
    }

    public void SetCheck(bool doShow) => checkImage.Object.SetActive(doShow);

    /// <summary>Shows the number and the state of a map pin.</summary>
    /// <param name="isCompleted">True if the player has reached the goal of the map pin.</param>
    /// <param name="isSelected">True for the map pin whose panel is open.</param>
    public void ShowPin(GameplayPinData pin, bool isUnlocked, bool isCompleted, bool isSelected)
    {
        SetNumber(pin.progressionPinNumber);
        SetCheck(isCompleted);

        // a lock replaces the number of a locked pin, unless the pin is selected
        var showsLock = !isUnlocked && !isSelected;
        SetSprite(showsLock ? Icons.Get("lock") : null);

        background.Style = GetBackgroundStyle(isUnlocked, isSelected);
        Object.LocalScale = new(isSelected ? 1.12f : 0.9f);
    }

    static BoxStyle GetBackgroundStyle(bool isUnlocked, bool isSelected)
    {
        if (isSelected)
            return Theme.OrangeSign;

        return isUnlocked ? Theme.GreenSign : Theme.GreySign;
    }

    static TrailMarker Build(SceneObject parent)
    {
        var root = parent.AddChild("stop").SetSize(MarkerWidth, MarkerHeight);
        return root.Add<TrailMarker>(marker =>
        {
            marker.background = root.Add<BoxGraphic>(static shape => shape.CatchesTouches = false);
            marker.numberText = root.AddEmptyText(Theme.CreateTextOnColour(15, Theme.OrangeEdge) with { Wraps = false });
            marker.numberText.FillParent(2);
            marker.markerImage = root.AddIcon("lock");
            marker.markerImage.PinAt(Anchor.Centre, size: new(18), offset: new(0, 1));
            marker.checkImage = root.AddIcon("check_circle");
            marker.checkImage.PinAt(Anchor.BottomRight, size: new(16), offset: new(5, -4));
        });
    }
}
