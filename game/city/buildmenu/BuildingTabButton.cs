namespace Vantor;

/// <summary>Tab of the build menu. The selected tab is higher than the others.</summary>
public class BuildingTabButton : ButtonUIBase
{
    public Text selectedText = null!, unSelectedText = null!;
    public BoxGraphic btBackground = null!;
    public BoxStyle selectedSprite = Theme.SelectedTab, unselectedSprite = Theme.UnselectedTab;
    public SceneObject adviseNewBuilding = null!;

    /// <summary>Fraction by which the selected tab is higher than the others.</summary>
    public float percentageIncreaseSize = 0.2f;

    BuildingMenuUITabData data = null!;
    Action<string>? clickCallback;
    float? originalTabHeight;

    public bool IsActive { get; private set; }

    protected override void OnCreated() => StringTables.TextsChanged += SetTexts;

    protected override void OnDestroyed() => StringTables.TextsChanged -= SetTexts;

    public void Fill(BuildingMenuUITabData data, Action<string> clickCallback)
    {
        this.data = data;
        this.clickCallback = clickCallback;
        originalTabHeight ??= Object.Get<LayoutElement>()!.PreferredHeight;
        SetTexts();
        UpdateStyle();
    }

    void SetTexts() => selectedText.Content = unSelectedText.Content = StringTables.Get(TextTables.Common, data.id.ToLowerInvariant());

    public override void OnClick()
    {
        base.OnClick();
        SelectThis();
    }

    /// <summary>Selects this tab after a tap on it. Its badge counts as seen.</summary>
    public void SelectThis()
    {
        SetNotice(false);
        Select();
    }

    /// <summary>Selects this tab, but keeps its badge.</summary>
    public void Select() => SelectFirst();

    public void SelectFirst()
    {
        IsActive = true;
        clickCallback?.Invoke(data.id);
        UpdateStyle();
    }

    public void UnSelectThis()
    {
        IsActive = false;
        UpdateStyle();
    }

    void UpdateStyle()
    {
        selectedText.Object.SetActive(IsActive);
        unSelectedText.Object.SetActive(!IsActive);
        btBackground.Style = IsActive ? selectedSprite : unselectedSprite;

        // the selected tab is higher by a fraction of the normal height
        var heightFactor = IsActive ? 1 + percentageIncreaseSize : 1;
        Object.SetSize(height: originalTabHeight!.Value * heightFactor);
    }

    public void SetNotice(bool show) => adviseNewBuilding.SetActive(show);

    public bool CheckActiveNotice() => adviseNewBuilding.IsActiveInHierarchy;

    public string GetMenuId() => data.id;

    public BuildingCategoryType GetMenuType() => data.tabType;

    public bool CheckHasBuildingIdInMenu(string buildingId) => data.entriesOnTab.Contains(buildingId);
}
