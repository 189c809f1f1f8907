namespace Vantor.UI;

/// <summary>Lets the player select a number of stars, and passes it on once.</summary>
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
        (starsCountChoiced, isRated, callbackAmountStarsChoiced) = (0, false, callback);
        for (var number = 1; number <= amountStars; number++)
            starViews.Add(StarView.Build(content, number, SelectStars));
        UpdateViewStars();
    }

    /// <summary>Selects the stars. The sound gets higher with each star.</summary>
    void SelectStars(int number)
    {
        if (isRated)
            return;
        SetPreviewStarAmount(number);
        HelperCore.TriggerAudio("book_star", 1 + 0.12f * (number - 1));
    }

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
            star.SetFull(star.starPos <= starsCountChoiced);
        rateButton.button!.Interactable = starsCountChoiced > 0;
    }

    void RateButtonEvent()
    {
        if (isRated)
            return;
        isRated = true;
        callbackAmountStarsChoiced?.Invoke(starsCountChoiced);
    }
}

/// <summary>A golden star in the rating popup.</summary>
public sealed class StarView : Component
{
    public const float Size = 62;

    const float StampTime = 0.14f;

    public int starPos;
    public Button button = null!;

    SceneObject full = null!;

    public static StarView Build(SceneObject row, int number, Action<int> press)
    {
        var place = row.Child($"star {number}").SetSize(Size, Size);
        place.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var button = place.Add<Button>(button => button.Clicked.Add(() => press(number))).ScaleWhenTouched();
        var empty = place.Icon("star_white", Size - 8);
        empty.Tint = Colour.FromHex("D8C49A");
        empty.Object.PinAt(new(0.5f), new(Size - 8));
        var gold = place.Icon("star", Size - 8).Object.PinAt(new(0.5f), new(Size - 8));
        return place.Add<StarView>(star => (star.starPos, star.button, star.full) = (number, button, gold));
    }

    public void SetFull(bool isFull)
    {
        if (isFull && !full.ActiveSelf)
        {
            full.LocalScale = new(1.9f);
            full.TweenScale(Vector3.One, StampTime, Ease.QuadIn);
        }
        full.SetActive(isFull);
    }
}
