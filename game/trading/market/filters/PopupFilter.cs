namespace Vantor.UI;

/// <summary>The popup in which the player filters a list by category and rarity.</summary>
public sealed class PopupFilter : Component
{
    const float PopupWidth = 860, ValueHeight = 52;

    public BaseTransition popupTransition = null!;
    public TabGroup setTypeFilterButtons = null!;
    public Dictionary<ItemFilter, FilterValueButton[]> typeFilterMenus = [];

    readonly Listeners listeners = new();

    /// <summary>The filters that are selected in the popup, but not yet applied to the list.</summary>
    List<FilterData> currentFiltersData = [];

    /// <summary>The filters of the list for which the popup was opened.</summary>
    FiltersData filtersData = new();

    /// <summary>The kind of filter whose values are shown: categories or rarities.</summary>
    public ItemFilter selectedFilter { get; private set; } = ItemFilter.CATEGORY;

    public static PopupFilter Build(SceneObject parent)
    {
        var root = parent.AddChild("filters").FillParent();
        return root.Add<PopupFilter>(popup =>
        {
            popup.popupTransition = root.AddDialog(new(TextTables.GlobalMarket, "filters"), popup.BuildContent, PopupWidth, popup.OnCloseMenu);
        });
    }

    void BuildContent(SceneObject panel)
    {
        BuildTabs(panel);

        // both grids have the same place, because only one of them is visible
        const int maxRows = 5;
        var valueArea = panel.AddChild("values").SetSize(height: maxRows * (ValueHeight + Theme.SpacingXS));
        BuildCategoryButtons(AddValueGrid(valueArea, ItemFilter.CATEGORY));
        BuildRarityButtons(AddValueGrid(valueArea, ItemFilter.RARITY));

        var row = panel.AddRow();
        row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.GlobalMarket, "reset_filters"), ResetFilters);
        row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.GlobalMarket, "apply_filters"), OnClickApply).PressOnEnterKey();
        row.ShareWidthAmongChildren();
    }

    /// <summary>Builds the tabs with which the player chooses between the categories and the rarities.</summary>
    void BuildTabs(SceneObject panel)
    {
        var categoryTab = ($"{ItemFilter.CATEGORY}", StringTables.Get(TextTables.GlobalMarket, "filter_category"));
        var rarityTab = ($"{ItemFilter.RARITY}", StringTables.Get(TextTables.GlobalMarket, "filter_rarity"));
        setTypeFilterButtons = panel.AddTabs(categoryTab, rarityTab);
        setTypeFilterButtons.onSelectTabChange.Add(tab => EditTypeFilter(Enum.Parse<ItemFilter>(tab.id)));

        // SetFilter selects the first tab each time when the popup opens
        setTypeFilterButtons.onAwake = false;
    }

    /// <summary>Adds the grid for the values of one kind of filter.</summary>
    static SceneObject AddValueGrid(SceneObject parent, ItemFilter filter)
    {
        const int columnCount = 4;
        var gapsWidth = (columnCount - 1) * Theme.SpacingXS;
        var buttonWidth = (PanelFactory.GetContentWidth(PopupWidth) - gapsWidth) / columnCount;
        return parent.AddGrid(new(buttonWidth, ValueHeight), columnCount, Theme.SpacingXS, name: $"{filter}").FillParent();
    }

    void BuildCategoryButtons(SceneObject grid)
    {
        var buttons = new List<FilterValueButton> { AddButtonForAll(grid) };
        foreach (var category in GameData.Items.GetCategories())
            buttons.Add(FilterValueButton.Build(grid, this, category, HelperCore.GetLocalizedCategory(category), category.ToLowerInvariant()));
        typeFilterMenus[ItemFilter.CATEGORY] = [.. buttons];
    }

    void BuildRarityButtons(SceneObject grid)
    {
        var buttons = new List<FilterValueButton> { AddButtonForAll(grid) };
        foreach (var rarity in Enum.GetValues<Rarity>().Where(static rarity => rarity >= 0))
            buttons.Add(FilterValueButton.Build(grid, this, $"{rarity}", HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: false), pictureName: ""));
        typeFilterMenus[ItemFilter.RARITY] = [.. buttons];
    }

    /// <summary>Adds the button that removes the filter.</summary>
    FilterValueButton AddButtonForAll(SceneObject grid) =>
        FilterValueButton.Build(grid, this, value: "", StringTables.Get(TextTables.GlobalMarket, "filter_all"), pictureName: "");

    protected override void OnCreated() => listeners.Add<TriggerOpenFilter>(open => SetFilter(open.filtersData));

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Opens the popup for the filters of a list. The list changes only when the player applies the new filters.</summary>
    void SetFilter(FiltersData listFilters)
    {
        filtersData = listFilters;
        currentFiltersData = [.. listFilters.filters];
        popupTransition.Show();
        setTypeFilterButtons.SetSelectedTab(ItemFilter.CATEGORY, forceRefresh: true);
    }

    /// <summary>Shows the values of another kind of filter.</summary>
    void EditTypeFilter(ItemFilter filter)
    {
        selectedFilter = filter;
        UpdateUI();
    }

    /// <param name="value">The category or rarity to filter by; empty removes the filter.</param>
    public void EditFilter(string value)
    {
        currentFiltersData.RemoveAll(filter => filter.fieldType == selectedFilter);
        if (value.Length > 0)
            currentFiltersData.Add(new(selectedFilter, value));
        UpdateUI();
    }

    /// <summary>Shows the values of the selected kind of filter, and marks the one that the player has chosen.</summary>
    void UpdateUI()
    {
        foreach (var (filter, valueButtons) in typeFilterMenus)
        {
            var buttonGrid = valueButtons[0].Object.Parent!;
            buttonGrid.SetActive(filter == selectedFilter);
        }

        // an empty value belongs to the button that removes the filter
        var selectedValue = currentFiltersData.Find(filter => filter.fieldType == selectedFilter)?.value ?? "";
        foreach (var button in typeFilterMenus[selectedFilter])
            button.SetSelected(button.filterValue == selectedValue);
    }

    void ResetFilters()
    {
        currentFiltersData = [];
        UpdateUI();
    }

    void OnClickApply()
    {
        filtersData.filters = currentFiltersData;
        OnCloseMenu();
        filtersData.callbackOnEditFilter?.Invoke();
    }

    void OnCloseMenu() => popupTransition.Hide();
}

/// <summary>A button for one value of a filter, such as one category.</summary>
public sealed class FilterValueButton : Component
{
    const string SelectionFrameName = "selected";

    public string filterValue = "";
    public Button button = null!;
    public SceneObject selectionFrame = null!;

    /// <param name="value">The category or rarity to filter by; empty for the button that removes the filter.</param>
    public static FilterValueButton Build(SceneObject grid, PopupFilter popup, string value, string displayName, string pictureName)
    {
        var boxStyle = Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { CornerRadius = 14 };
        var objectName = value.Length > 0 ? value : "all";
        var button = grid.AddBoxButton(boxStyle, () => popup.EditFilter(value), objectName, face => BuildContent(face, displayName, pictureName));
        button.AddClickSound();
        return button.Object.Add<FilterValueButton>(valueButton =>
        {
            valueButton.filterValue = value;
            valueButton.button = button;
            valueButton.selectionFrame = button.Object.Find(SelectionFrameName)!;
        });
    }

    /// <param name="pictureName">The picture to the left of the text; empty for none.</param>
    static void BuildContent(SceneObject face, string displayName, string pictureName)
    {
        // the frame extends a little beyond the button
        var frameStyle = Theme.SelectionFrame with { CornerRadius = 16, BorderWidth = 4 };
        face.AddChild(SelectionFrameName).FillParent(margin: -3).AddBackground(frameStyle);

        var text = face.AddText(displayName, Theme.CardName);
        text.FillParent(margin: 4);
        if (pictureName.Length == 0)
            return;

        // the text begins to the right of the picture
        const float pictureSize = 40, textDistanceFromLeft = 46;
        face.AddPicture(Icons.GetModelPicture(pictureName), pictureSize).PinAt(Anchor.Left, size: new(pictureSize), offset: new(4, 0));
        text.Rect.OffsetMin = new(textDistanceFromLeft, 2);
    }

    public void SetSelected(bool isSelected) => selectionFrame.SetActive(isSelected);
}
