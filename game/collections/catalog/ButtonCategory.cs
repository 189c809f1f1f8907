namespace Vantor.UI;

/// <summary>A button that opens one category of the album and shows how many of its items were found.</summary>
public partial class ButtonCategory : Component
{
    public Image icon = null!;
    public Text categoryName = null!, fiilBarTxt = null!;
    public SceneObject notifyObj = null!, completedObj = null!, selectedObj = null!;

    /// <summary>The colours of the number of found items, for complete and for other categories.</summary>
    public Colour completedColor = Theme.GreenEdge, normalColor = Theme.MutedBrown;

    Action<string>? callbackClickButton;
    string category = "";

    /// <summary>The text that says how many items of the category were found.</summary>
    Text FoundCountText { get => fiilBarTxt; set => fiilBarTxt = value; }

    public string GetCategory() => category;

    /// <summary>Shows a category on the button.</summary>
    /// <param name="callbackClickButton">Called with the category when the player taps the button.</param>
    /// <param name="currentAmount">How many of the category's items the player has found.</param>
    public void SetCategory(string category, Action<string> callbackClickButton, int currentAmount, int totalAmount)
    {
        this.category = category;
        this.callbackClickButton = callbackClickButton;
        icon.Picture = Icons.GetModelPicture(category.ToLowerInvariant());
        categoryName.Content = HelperCore.GetLocalizedCategory(category);
        SetFillBar(currentAmount, totalAmount);
        SetSelected(false);
    }

    /// <summary>Shows how many of the category's items were found, in another colour once all are found.</summary>
    public void SetFillBar(int currentAmount, int totalAmount)
    {
        var isComplete = currentAmount == totalAmount;
        FoundCountText.Content = $"{currentAmount}/{totalAmount}";
        FoundCountText.Style = FoundCountText.Style with { Colour = isComplete ? completedColor : normalColor };
    }

    public void SetSelected(bool selected) => selectedObj.SetActive(selected);

    public void UpdateSelectedState(string category) => SetSelected(this.category == category);

    /// <summary>Hides both signs of the button: the badge for new items, and the check mark of a complete category.</summary>
    public void ResetNotify()
    {
        notifyObj.SetActive(false);
        completedObj.SetActive(false);
    }

    /// <summary>Shows that the category has new items.</summary>
    public void ShowNotify()
    {
        completedObj.SetActive(false);
        notifyObj.SetActive(true);
    }

    public void ShowCompleted()
    {
        notifyObj.SetActive(false);
        completedObj.SetActive(true);
    }

    public void OnClickButton()
    {
        HelperCore.TriggerAudio(AudioList.CATALOG_CHANGE_CATEGORY);
        callbackClickButton?.Invoke(category);
    }
}
