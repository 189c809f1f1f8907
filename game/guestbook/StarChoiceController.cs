namespace Vantor.UI;

/// <summary>Row of stars with which the player gives a rating. Reports the number of selected stars when the player taps the button below.</summary>
public sealed class StarChoiceController : Component
{
    public SceneObject content = null!;
    public ButtonUI rateButton = null!;
    public int starsCountChoiced;
    public readonly List<StarView> starViews = [];
    public bool isRated;

    Action<int>? callbackAmountStarsChoiced;

    int SelectedStarCount
    {
        get => starsCountChoiced;
        set => starsCountChoiced = value;
    }

    protected override void OnCreated() => rateButton.button!.Clicked.Add(RateButtonEvent);

    /// <summary>Starts a new rating, in which no star is selected yet.</summary>
    /// <param name="callback">Called with the number of selected stars when the player taps the button below them.</param>
    public void Initialize(int amountStars, Action<int> callback)
    {
        callbackAmountStarsChoiced = callback;
        SelectedStarCount = 0;
        isRated = false;

        // replaces the stars of the previous rating
        starViews.ForEach(static star => star.Object.Destroy());
        starViews.Clear();
        for (var number = 1; number <= amountStars; number++)
            starViews.Add(StarView.Build(content, number, SelectStars));
        UpdateViewStars();
    }

    /// <summary>Selects the first stars up to the tapped one. The sound is higher for each further star.</summary>
    void SelectStars(int number)
    {
        // the stars can't be changed any more after the player has tapped the button below them
        if (isRated)
            return;

        SelectedStarCount = number;
        UpdateViewStars();

        var pitch = 1 + 0.12f * (number - 1);
        HelperCore.TriggerAudio("book_star", pitch);
    }

    /// <summary>Selects a number of stars. The player can still change it until the rating is signed.</summary>
    public void SetPreviewStarAmount(int number)
    {
        if (isRated)
            return;

        SelectedStarCount = number;
        UpdateViewStars();
    }

    void UpdateViewStars()
    {
        foreach (var star in starViews)
            star.SetSelected(star.starPos <= SelectedStarCount);
        rateButton.button!.IsInteractable = SelectedStarCount > 0;
    }

    void RateButtonEvent()
    {
        if (isRated)
            return;

        isRated = true;
        callbackAmountStarsChoiced?.Invoke(SelectedStarCount);
    }
}

/// <summary>One star of the rating. It is golden while it is selected.</summary>
public sealed class StarView : Component
{
    public const float StarSize = 62;

    const float IconSize = StarSize - 8, StampSeconds = 0.14f;

    public int starPos;
    public Button button = null!;

    SceneObject filledStar = null!;

    public static StarView Build(SceneObject parent, int number, Action<int> onPressed)
    {
        var starObject = parent.AddChild($"star {number}").SetSize(StarSize, StarSize);

        // an invisible background, so that the player can also tap beside the star's points
        starObject.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var button = starObject.Add<Button>(button => button.Clicked.Add(() => onPressed(number))).ScaleWhenTouched();

        // while the star is selected, the filled icon covers the empty one
        var emptyStar = starObject.AddIcon("star_white", IconSize).PinAt(Anchor.Centre, size: new(IconSize));
        emptyStar.Tint = Colour.FromHex("D8C49A");
        var filledStar = starObject.AddIcon("star", IconSize).PinAt(Anchor.Centre, size: new(IconSize));
        return starObject.Add<StarView>(star =>
        {
            star.starPos = number;
            star.button = button;
            star.filledStar = filledStar.Object;
        });
    }

    /// <summary>Shows the star in gold or empty. A newly selected star shrinks to its place like a stamp.</summary>
    public void SetSelected(bool isSelected)
    {
        if (isSelected && !filledStar.IsActiveSelf)
        {
            filledStar.LocalScale = new(1.9f);
            filledStar.TweenScale(Vector3.One, StampSeconds, Ease.QuadIn);
        }

        filledStar.SetActive(isSelected);
    }
}
