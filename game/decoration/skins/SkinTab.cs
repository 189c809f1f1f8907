namespace Vantor.UI;

/// <summary>A tab in a menu of skins. It stands for one area of a building or room.</summary>
public class SkinTab : Component
{
    const string SUB_TYPE_KEY_FORMAT = "subtype_{0}";

    public static readonly PooledTemplate<SkinTab> TabTemplate = new("skin tab", static parent =>
    {
        var tabObject = parent.AddChild("area").SetSize(height: Theme.MinTouchSize, grow: 1);
        tabObject.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var tab = tabObject.Add<SkinTab>(created =>
        {
            created.selectedObjects = [AddFace(tabObject, created, Theme.SelectedTab, Theme.CreateTextOnColour(15, Theme.TealEdge))];
            created.unselectedObjects = [AddFace(tabObject, created, Theme.UnselectedTab, Theme.CardName with { Colour = Theme.MutedBrown })];
            created.notifyObj = tabObject.AddExclamationBadge();
        });
        tabObject.Add<Button>(button => button.Clicked.Add(tab.OnClick)).AddClickSound();
        return tab;
    });

    static SceneObject AddFace(SceneObject parent, SkinTab tab, BoxStyle style, TextStyle textStyle)
    {
        var face = parent.AddChild("face").FillParent();
        face.AddBackground(style);
        var text = face.AddEmptyText(textStyle with { Wraps = false });
        text.FillParent(4);
        tab.tabTexts.Add(text);
        return face;
    }

    public List<Text> tabTexts = [];
    public List<SceneObject> selectedObjects = [], unselectedObjects = [];
    public SceneObject notifyObj = null!;

    SkinsMenu skinsMenu = null!;

    public SkinSubType subType { get; private set; }

    public void Initialize(SkinsMenu menu, SkinSubType subType)
    {
        skinsMenu = menu;
        this.subType = subType;
        var title = StringTables.Get(TextTables.Skins, string.Format(SUB_TYPE_KEY_FORMAT, subType.ToString().ToLowerInvariant()));
        tabTexts.ForEach(text => text.Content = title);
    }

    public void OnClick() => skinsMenu.GoToTab(subType, goFirstTab: false).Forget();

    public void SetSelected(SkinSubType selectedArea)
    {
        selectedObjects.ForEach(part => part.SetActive(selectedArea == subType));
        unselectedObjects.ForEach(part => part.SetActive(selectedArea != subType));
    }

    public string GetTitleText() => tabTexts[0].Content;

    public void ShowNotify(bool isNew) => notifyObj.SetActive(isNew);
}
