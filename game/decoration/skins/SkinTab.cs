namespace Vantor.UI;

/// <summary>A tab in a menu of skins. It stands for one area of a building or room.</summary>
public class SkinTab : Component
{
    const string SUB_TYPE_KEY_FORMAT = "subtype_{0}";

    public static readonly PooledTemplate<SkinTab> TabTemplate = new("skin tab", static parent =>
    {
        var tabObject = parent.AddChild("area").SetSize(height: Theme.MinTouchSize, grow: 1);
        tabObject.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var tab = tabObject.Add<SkinTab>(static created => created.BuildFaces());
        tabObject.Add<Button>(button => button.Clicked.Add(tab.OnClick)).AddClickSound();
        return tab;
    });

    /// <summary>The area's name, once on the face for the selected tab and once on the other face.</summary>
    public List<Text> tabTexts = [];
    public List<SceneObject> selectedObjects = [], unselectedObjects = [];
    public SceneObject notifyObj = null!;

    SkinsMenu skinsMenu = null!;

    public SkinSubType subType { get; private set; }

    /// <summary>Adds one face for the selected tab and one for all others. Only one of them is visible at a time.</summary>
    void BuildFaces()
    {
        selectedObjects = [AddFace(Theme.SelectedTab, Theme.CreateTextOnColour(15, Theme.TealEdge))];
        unselectedObjects = [AddFace(Theme.UnselectedTab, Theme.CardName with { Colour = Theme.MutedBrown })];
        notifyObj = Object.AddExclamationBadge();
    }

    /// <summary>Adds a background with the area's name. Both are shown and hidden together.</summary>
    SceneObject AddFace(BoxStyle style, TextStyle textStyle)
    {
        var face = Object.AddChild("face").FillParent();
        face.AddBackground(style);
        var text = face.AddEmptyText(textStyle with { Wraps = false });
        text.FillParent(4);
        tabTexts.Add(text);
        return face;
    }

    public void Initialize(SkinsMenu menu, SkinSubType subType)
    {
        skinsMenu = menu;
        this.subType = subType;
        var titleKey = string.Format(SUB_TYPE_KEY_FORMAT, subType.ToString().ToLowerInvariant());
        var title = StringTables.Get(TextTables.Skins, titleKey);
        tabTexts.ForEach(text => text.Content = title);
    }

    public void OnClick() => skinsMenu.GoToTab(subType, goFirstTab: false).Forget();

    public void SetSelected(SkinSubType selectedArea)
    {
        var isSelected = selectedArea == subType;
        selectedObjects.ForEach(part => part.SetActive(isSelected));
        unselectedObjects.ForEach(part => part.SetActive(!isSelected));
    }

    public string GetTitleText() => tabTexts[0].Content;

    public void ShowNotify(bool isNew) => notifyObj.SetActive(isNew);
}
