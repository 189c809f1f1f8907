using Vantor.Scout;

namespace Vantor.UI;

/// <summary>The header of the album's page. It shows the name and the progress of the open category.</summary>
public class CategoryMenuView : Component
{
    const string COMPLETED_KEY = "completed_amount_category";

    public Image icon = null!;
    public Text categoryName = null!, fillBarTxt = null!;
    public FillBar fillBarImage = null!;

    /// <summary>The button that offers a search by the scout for items of this category that the player has never found.</summary>
    public ScoutButtonController scoutButton = null!;

    public void FillMenu(string category)
    {
        icon.Picture = Icons.GetModelPicture(category.ToLowerInvariant());
        categoryName.Content = HelperCore.GetLocalizedCategory(category);
        scoutButton.Fill(ScoutType.CATEGORY, category, ScoutFactory.CATALOG_LOCATION);
        SetFillBar(GameData.Catalog.GetAmountCategoryItem(category), GameData.Items.GetAmountCategoryItem(category));
    }

    /// <summary>Shows how many of the category's items the player has found.</summary>
    public void SetFillBar(int currentAmount, int totalAmount)
    {
        fillBarImage.SetTargetFillValue(totalAmount == 0 ? 0 : (float)currentAmount / totalAmount);
        fillBarTxt.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, COMPLETED_KEY), currentAmount, totalAmount);
    }
}
