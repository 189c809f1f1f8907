namespace Vantor.UI;

/// <summary>The popup in which the player filters a list by category and rarity.</summary>
public sealed class PopupFilter : Component
{
    const float PopupWidth = 860, ValueHeight = 52;

    public BaseTransition popupTransition = null!;
    public TabGroup setTypeFilterButtons = null!;
    public Dictionary<ItemFilter, FilterValueButton[]> typeFilterMenus = [];

    readonly Listeners listeners = new();
    List<FilterData> currentFiltersData = [];
    FiltersData filtersData = new();

    public ItemFilter selectedFilter { get; private set; } = ItemFilter.CATEGORY;

    public static PopupFilter Build(SceneObject parent)
    {
        var root = parent.AddChild("filters").FillParent();
        return root.Add<PopupFilter>(popup => popup.popupTransition = root.AddDialog(new(TextTables.GlobalMarket, "filters"), panel =>
        {
            popup.setTypeFilterButtons = panel.AddTabs(($"{ItemFilter.CATEGORY}", StringTables.Get(TextTables.GlobalMarket, "filter_category")),
                ($"{ItemFilter.RARITY}", StringTables.Get(TextTables.GlobalMarket, "filter_rarity")));
            popup.setTypeFilterButtons.onAwake = false;
            popup.setTypeFilterButtons.onSelectTabChange.Add(tab => popup.EditTypeFilter(Enum.Parse<ItemFilter>(tab.id)));
            var values = panel.AddChild("values").SetSize(height: 5 * (ValueHeight + Theme.SpacingXS));
            popup.AddValueMenu(values, ItemFilter.CATEGORY, GameData.Items.GetCategories()
                .Select(static category => (category, HelperCore.GetLocalizedCategory(category), category.ToLowerInvariant())));
            popup.AddValueMenu(values, ItemFilter.RARITY, Enum.GetValues<Rarity>().Where(static rarity => rarity >= 0)
                .Select(static rarity => ($"{rarity}", HelperCore.GetLocalizedRarity(rarity, false), "")));
            panel.AddRow(row =>
            {
                row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.GlobalMarket, "reset_filters"), popup.ResetFilters);
                row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.GlobalMarket, "apply_filters"), popup.OnClickApply).PressOnEnterKey();
            }).ShareWidthAmongChildren();
        }, PopupWidth, popup.OnCloseMenu));
    }

    void AddValueMenu(SceneObject parent, ItemFilter field, IEnumerable<(string Value, string Name, string Picture)> values)
    {
        var grid = parent.AddGrid(new((PanelFactory.GetContentWidth(PopupWidth) - 3 * Theme.SpacingXS) / 4, ValueHeight),
            4, Theme.SpacingXS, name: $"{field}").FillParent();
        typeFilterMenus[field] = [.. values.Prepend(("", StringTables.Get(TextTables.GlobalMarket, "filter_all"), ""))
            .Select(value => FilterValueButton.Build(grid, this, value.Item1, value.Item2, value.Item3))];
    }

    protected override void OnCreated() => listeners.Add<TriggerOpenFilter>(open => SetFilter(open.filtersData));

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Opens the popup for the filters of a list. The list changes only when the player applies the new filters.</summary>
    void SetFilter(FiltersData listFilters)
    {
        filtersData = listFilters;
        currentFiltersData = [.. listFilters.filters];
        popupTransition.DoTween(true);
        setTypeFilterButtons.SetSelectedTab(ItemFilter.CATEGORY, true);
    }

    void EditTypeFilter(ItemFilter field)
    {
        selectedFilter = field;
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

    void UpdateUI()
    {
        var chosen = currentFiltersData.Find(filter => filter.fieldType == selectedFilter)?.value ?? "";
        foreach (var (field, buttons) in typeFilterMenus)
        {
            buttons[0].Object.Parent!.SetActive(field == selectedFilter);
            if (field == selectedFilter)
                Array.ForEach(buttons, button => button.SetSelected(button.filterValue == chosen));
        }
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

    void OnCloseMenu() => popupTransition.DoTween(false);
}

/// <summary>A button for one value of a filter, such as one category.</summary>
public sealed class FilterValueButton : Component
{
    public string filterValue = "";
    public Button button = null!;
    public SceneObject selectionFrame = null!;

    /// <param name="value">The category or rarity to filter by; empty for the button that removes the filter.</param>
    public static FilterValueButton Build(SceneObject grid, PopupFilter popup, string value, string displayName, string pictureName)
    {
        SceneObject selected = null!;
        var button = grid.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { CornerRadius = 14 },
            () => popup.EditFilter(value), value.Length > 0 ? value : "all", face =>
            {
                selected = face.AddChild("selected").FillParent(-3);
                selected.AddBackground(Theme.SelectionFrame with { CornerRadius = 16, BorderWidth = 4 });
                var text = face.AddText(displayName, Theme.CardName);
                text.FillParent(4);
                if (pictureName.Length == 0)
                    return;

                face.AddPicture(Icons.GetPortrait(pictureName), 40).PinAt(Anchor.Left, size: new(40), offset: new(4, 0));
                text.Rect.OffsetMin = new(46, 2);
            }).AddClickSound();
        return button.Object.Add<FilterValueButton>(component =>
            (component.filterValue, component.button, component.selectionFrame) = (value, button, selected));
    }

    public void SetSelected(bool isSelected) => selectionFrame.SetActive(isSelected);
}
