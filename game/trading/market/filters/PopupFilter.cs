namespace Vantor.UI;

/// <summary>Lets the player set a list's filters: one value for each field.</summary>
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

    public static PopupFilter Build(SceneObject page)
    {
        var home = page.Child("filters").FillParent();
        return home.Add<PopupFilter>(popup => popup.popupTransition = home.Dialog(new(Texts.GlobalMarket, "filters"), panel =>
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

    void AddMenu(SceneObject room, ItemFilter field, IEnumerable<(string Value, string Name, string Picture)> values)
    {
        var grid = room.Grid(new((PanelFactory.GetContentWidth(Width) - 3 * Theme.SpacingXS) / 4, ValueHeight),
            4, Theme.SpacingXS, name: $"{field}").FillParent();
        typeFilterMenus[field] = [.. values.Prepend(("", StringTables.Get(Texts.GlobalMarket, "filter_all"), ""))
            .Select(value => SetFilterButton.Build(grid, this, value.Item1, value.Item2, value.Item3))];
    }

    protected override void OnCreated() => listeners.Add<TriggerOpenFilter>(open => SetFilter(open.filtersData));

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Opens the popup with a list's filters. The list keeps them until the player applies others.</summary>
    void SetFilter(FiltersData set)
    {
        (filtersData, currentFiltersData) = (set, [.. set.filters]);
        popupTransition.DoTween(true);
        setTypeFilterButtons.SetSelectedTab(ItemFilter.CATEGORY, true);
    }

    void EditTypeFilter(ItemFilter field)
    {
        selectedFilter = field;
        UpdateUI();
    }

    /// <param name="value">The value to filter by; empty removes the filter.</param>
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

/// <summary>Button for one value by which a list can be filtered.</summary>
public sealed class SetFilterButton : Component
{
    public string value = "";
    public Button button = null!;
    public SceneObject selectedImage = null!;

    /// <param name="value">The value to filter by; empty for the button that removes the filter.</param>
    public static SetFilterButton Build(SceneObject grid, PopupFilter popup, string value, string name, string picture)
    {
        SceneObject selected = null!;
        var button = grid.PressableBox(Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { Radius = 14 },
            () => popup.EditFilter(value), value.Length > 0 ? value : "all", face =>
            {
                selected = face.Child("selected").FillParent(-3);
                selected.AddBackground(Theme.SelectionFrame with { Radius = 16, Border = 4 });
                var text = face.Text(name, Theme.CardName);
                text.Object.FillParent(4);
                if (picture.Length == 0)
                    return;
                face.Picture(Icons.Portrait(picture), 40).Object.PinAt(new(0, 0.5f), new(40), new(4, 0));
                text.Rect.OffsetMin = new(46, 2);
            }).AddClickSound();
        return button.Object.Add<SetFilterButton>(one => (one.value, one.button, one.selectedImage) = (value, button, selected));
    }

    public void SetSelected(bool isSelected) => selectedImage.SetActive(isSelected);
}
