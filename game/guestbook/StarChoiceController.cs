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

    protected override void OnCreated() => rateButton.button!.Clicked.Add(RateButtonEvent);

    public void Initialize(int amountStars, Action<int> callback)
    {
        starViews.ForEach(static star => star.Object.Destroy());
        starViews.Clear();
        starsCountChoiced = 0;
        isRated = false;
        callbackAmountStarsChoiced = callback;
        for (var number = 1; number <= amountStars; number++)
            starViews.Add(StarView.Build(content, number, SelectStars));
        UpdateViewStars();
    }

    /// <summary>Selects the first stars up to the tapped one. The sound is higher for each further star.</summary>
    void SelectStars(int number)
    {
        if (isRated)
            return;

        SetPreviewStarAmount(number);
        var pitch = 1 + 0.12f * (number - 1);
        HelperCore.TriggerAudio("book_star", pitch);
    }

    /// <summary>Selects a number of stars. The player can still change it until the rating is signed.</summary>
    public void SetPreviewStarAmount(int number)
    {
        if (isRated)
            return;

        starsCountChoiced = number;
        UpdateViewStars();
    }

    void UpdateViewStars()
    {
        foreach (var star in starViews)
            star.SetSelected(star.starPos <= starsCountChoiced);
        rateButton.button!.IsInteractable = starsCountChoiced > 0;
    }

    void RateButtonEvent()
    {
        if (isRated)
            return;

        isRated = true;
        callbackAmountStarsChoiced?.Invoke(starsCountChoiced);
    }
}

/// <summary>One star of the rating. It is golden while it is selected.</summary>
public sealed class StarView : Component
{
    public const float StarSize = 62;

    const float StampSeconds = 0.14f;

    public int starPos;
    public Button button = null!;

    SceneObject filledStar = null!;

    public static StarView Build(SceneObject parent, int number, Action<int> onPressed)
    {
        var starObject = parent.AddChild($"star {number}").SetSize(StarSize, StarSize);
        starObject.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var button = starObject.Add<Button>(button => button.Clicked.Add(() => onPressed(number))).ScaleWhenTouched();

        // the golden star covers the empty one while it is selected
        var emptyStar = starObject.AddIcon("star_white", StarSize - 8);
        emptyStar.Tint = Colour.FromHex("D8C49A");
        emptyStar.PinAt(Anchor.Centre, size: new(StarSize - 8));
        var goldStar = starObject.AddIcon("star", StarSize - 8).Object.PinAt(Anchor.Centre, size: new(StarSize - 8));
        return starObject.Add<StarView>(star =>
        {
            star.starPos = number;
            star.button = button;
            star.filledStar = goldStar;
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
