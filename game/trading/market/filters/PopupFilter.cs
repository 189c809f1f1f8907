namespace Vantor.UI;

/// <summary>The popup in which the player filters a list by category and rarity.</summary>
public sealed class PopupFilter : Component
{
    const float Width = 860, ValueHeight = 52;

    public BaseTransition popupTransition = null!;
    public TabGroup setTypeFilterButtons = null!;
    public Dictionary<ItemFilter, SetFilterButton[]> typeFilterMenus = [];

    readonly Listeners listeners = new();
    List<FilterData> currentFiltersData = [];
    FiltersData filtersData = new();

    public ItemFilter selectedFilter { get; private set; } = ItemFilter.CATEGORY;

    public static PopupFilter Build(SceneObject parent)
    {
        var root = parent.Child("filters").FillParent();
        return root.Add<PopupFilter>(popup => popup.popupTransition = root.Dialog(new(Texts.GlobalMarket, "filters"), panel =>
        {
            popup.setTypeFilterButtons = panel.Tabs(($"{ItemFilter.CATEGORY}", StringTables.Get(Texts.GlobalMarket, "filter_category")),
                ($"{ItemFilter.RARITY}", StringTables.Get(Texts.GlobalMarket, "filter_rarity")));
            popup.setTypeFilterButtons.onAwake = false;
            popup.setTypeFilterButtons.onSelectTabChange.Add(tab => popup.EditTypeFilter(Enum.Parse<ItemFilter>(tab.id)));
            var values = panel.Child("values").SetSize(height: 5 * (ValueHeight + Theme.SpacingXS));
            popup.AddMenu(values, ItemFilter.CATEGORY, DataContainers.Get<DatabaseItemsScriptable>().GetCategories()
                .Select(static category => (category, HelperCore.GetLocalizedCategory(category), category.ToLowerInvariant())));
            popup.AddMenu(values, ItemFilter.RARITY, Enum.GetValues<Rarity>().Where(static rarity => rarity >= 0)
                .Select(static rarity => ($"{rarity}", HelperCore.GetLocalizedRarity(rarity, false), "")));
            panel.Row(row =>
            {
                row.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.GlobalMarket, "reset_filters"), popup.ResetFilters);
                row.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.GlobalMarket, "apply_filters"), popup.OnClickApply).PressOnEnter();
            }).Get<RowLayout>()!.DistributesSpace = true;
        }, Width, popup.OnCloseMenu));
    }

    void AddMenu(SceneObject parent, ItemFilter field, IEnumerable<(string Value, string Name, string Picture)> values)
    {
        var grid = parent.Grid(new((PanelFactory.GetContentWidth(Width) - 3 * Theme.SpacingXS) / 4, ValueHeight),
            4, Theme.SpacingXS, name: $"{field}").FillParent();
        typeFilterMenus[field] = [.. values.Prepend(("", StringTables.Get(Texts.GlobalMarket, "filter_all"), ""))
            .Select(value => SetFilterButton.Build(grid, this, value.Item1, value.Item2, value.Item3))];
    }

    protected override void OnCreated() => listeners.Add<TriggerOpenFilter>(open => SetFilter(open.filtersData));

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Opens the popup for the filters of a list. The list changes only when the player applies the new filters.</summary>
    void SetFilter(FiltersData listFilters)
    {
        (filtersData, currentFiltersData) = (listFilters, [.. listFilters.filters]);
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
                Array.ForEach(buttons, button => button.SetSelected(button.value == chosen));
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
public sealed class SetFilterButton : Component
{
    public string value = "";
    public Button button = null!;
    public SceneObject selectedImage = null!;

    /// <param name="value">The category or rarity to filter by; empty for the button that removes the filter.</param>
    public static SetFilterButton Build(SceneObject grid, PopupFilter popup, string value, string name, string pictureName)
    {
        SceneObject selected = null!;
        var button = grid.PressableBox(Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { Radius = 14 },
            () => popup.EditFilter(value), value.Length > 0 ? value : "all", face =>
            {
                selected = face.Child("selected").FillParent(-3);
                selected.AddBackground(Theme.SelectionFrame with { Radius = 16, Border = 4 });
                var text = face.Text(name, Theme.CardName);
                text.Object.FillParent(4);
                if (pictureName.Length == 0)
                    return;
                face.Picture(Icons.Portrait(pictureName), 40).Object.PinAt(new(0, 0.5f), new(40), new(4, 0));
                text.Rect.OffsetMin = new(46, 2);
            }).AddClickSound();
        return button.Object.Add<SetFilterButton>(component =>
            (component.value, component.button, component.selectedImage) = (value, button, selected));
    }

    public void SetSelected(bool isSelected) => selectedImage.SetActive(isSelected);
}
