namespace Vantor;

partial class Big5PreAuctionView
{
    const int ItemsPerCollection = 5;
    const float MessageWidth = 432;

    public static BasePreAuctionView Build(SceneObject parent)
    {
        var view = BuildPanel<Big5PreAuctionView>(parent, static (body, view) => view.BuildContent(body));
        view.buttonContent = view.painelButtons.Find("entries")!;
        return view;
    }

    void BuildContent(SceneObject body)
    {
        tabGroup = body.AddItemTabs(ItemsPerCollection);

        // prevents the group from selecting its first tab at the start, because ConfigureTabs selects one
        tabGroup.onAwake = false;
        tabGroup.onSelectTabChange.Add(ChangeTab);

        var itemRow = BuildItemRow(body);
        AddLockedTabMessage(itemRow);
        allItemsCollectedBar = AddProgressBar(body);
        lockedContent = body.AddColumn(BuildLockedContent, spacing: 0, name: "locked").SetSize(height: Theme.ButtonHeight);
    }

    /// <summary>Adds a message at the top of the item's row. It appears after a tap on a locked tab, until the player selects another tab.</summary>
    void AddLockedTabMessage(SceneObject itemRow)
    {
        var topCentre = new Vector2(0.5f, 1);
        lockedTabMessage = TemporaryMessage.Build(itemRow, topCentre, MessageWidth, verticalOffset: 0);
        tabGroup.onLockedTabSelected.Add(_ => lockedTabMessage.Show(StringTables.Get(TextTables.Map, "great_find_later")));
        tabGroup.onSelectTabChange.Add(_ => lockedTabMessage.transition.Hide());
    }

    /// <summary>Builds the card of the selected item, with the texts about it.</summary>
    SceneObject BuildItemRow(SceneObject body)
    {
        var row = body.AddRow(spacing: Theme.SpacingM, name: "find").CentreChildrenVertically();
        itemCard = row.AddItemCard();
        var textColumn = row.AddColumn(spacing: 6, name: "about").SetSize(grow: 1);
        itemName = textColumn.AddEmptyText(Theme.Heading);
        netWorthTxt = textColumn.AddEmptyText(Theme.CardName with { FontSize = 18, Align = TextAlign.Left });
        lore = textColumn.AddEmptyText(Theme.Label with { MinFontSize = 10 });
        return row;
    }

    /// <summary>Builds the texts and buttons that the panel shows in place of the entry buttons while the player can't enter the auction.</summary>
    void BuildLockedContent(SceneObject parent)
    {
        BuildMissingRequirement(parent);
        BuildWonItemLocation(parent);
    }

    /// <summary>Builds what the player sees before the item can be won: a button that leads to its tasks, or the required player level.</summary>
    void BuildMissingRequirement(SceneObject parent)
    {
        var taskButton = parent.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Map, "great_find_task"), GoToUnlockTasks);
        goToTaskTransition = AddFade(taskButton.Object);
        requiredLevelView = RequirementAuctionView.Build(parent);
        requiredLevelView.FillParent();
    }

    /// <summary>Builds what the player sees after the item was won: a button that leads to its collection, or a text that says where the item is.</summary>
    void BuildWonItemLocation(SceneObject parent)
    {
        var wonGroup = parent.AddChild("won");
        WonItemPart = AddFade(wonGroup);
        var collectionButton = wonGroup.AddActionButton(ButtonStyle.Navigation, new LocalizedText(TextTables.Map, "great_find_place"), GoToCollections);
        CollectionButton = AddFade(collectionButton.Object);
        itemLocationText = wonGroup.AddEmptyText(Theme.Heading with { FontSize = 18, Align = TextAlign.Centre });
        LocationText = AddFade(itemLocationText.Object);
    }

    /// <summary>Lets an object fill its parent, and adds a transition that shows and hides the object.</summary>
    static BaseTransition AddFade(SceneObject child) => child.FillParent().AddFadeTransition();
}
