namespace Vantor.UI;

/// <summary>A button that opens one category of the album and shows how many of its items were found.</summary>
public partial class ButtonCategory : Component
{
    public Image icon = null!;
    public Text categoryName = null!, fiilBarTxt = null!;
    public SceneObject notifyObj = null!, completedObj = null!, selectedObj = null!;
    public Colour completedColor = Theme.GreenEdge, normalColor = Theme.MutedBrown;

    Action<string>? callbackClickButton;
    string category = "";

    public string GetCategory() => category;

    public void SetCategory(string category, Action<string> callbackClickButton, int currentAmount, int totalAmount)
    {
        this.category = category;
        this.callbackClickButton = callbackClickButton;
        icon.Picture = Icons.GetPortrait(category.ToLowerInvariant());
        categoryName.Content = HelperCore.GetLocalizedCategory(category);
        SetFillBar(currentAmount, totalAmount);
        SetSelected(false);
    }

    public void SetFillBar(int currentAmount, int totalAmount)
    {
        fiilBarTxt.Content = $"{currentAmount}/{totalAmount}";
        fiilBarTxt.Style = fiilBarTxt.Style with { Colour = currentAmount == totalAmount ? completedColor : normalColor };
    }

    public void SetSelected(bool selected) => selectedObj.SetActive(selected);

    public void UpdateSelectedState(string category) => SetSelected(this.category == category);

    public void ResetNotify()
    {
        notifyObj.SetActive(false);
        completedObj.SetActive(false);
    }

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
