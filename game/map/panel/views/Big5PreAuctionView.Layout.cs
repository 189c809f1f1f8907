namespace Vantor;

partial class Big5PreAuctionView
{
    const int ItemsPerCollection = 5;
    const float MessageWidth = 432;

    public static BasePreAuctionView Build(SceneObject parent)
    {
        var view = BuildPanel<Big5PreAuctionView>(parent, static (body, view) =>
        {
            view.tabGroup = body.AddItemTabs(ItemsPerCollection);
            view.tabGroup.onAwake = false;
            view.tabGroup.onSelectTabChange.Add(view.ChangeTab);
            var itemRow = body.AddRow(row =>
            {
                view.itemCard = row.AddItemCard();
                row.AddColumn(column =>
                {
                    view.itemName = column.AddEmptyText(Theme.Heading);
                    view.netWorthTxt = column.AddEmptyText(Theme.CardName with { FontSize = 18, Align = TextAlign.Left });
                    view.lore = column.AddEmptyText(Theme.Label with { MinFontSize = 10 });
                }, 6, name: "about").SetSize(grow: 1);
            }, Theme.SpacingM, name: "find").CentreChildrenVertically();
            view.lockedTabMessage = TemporaryMessage.Build(itemRow, new(0.5f, 1), MessageWidth, 0);
            view.tabGroup.onLockedTabSelected.Add(_ => view.lockedTabMessage.Show(StringTables.Get(TextTables.Map, "great_find_later")));
            view.tabGroup.onSelectTabChange.Add(_ => view.lockedTabMessage.transition.DoTween(false));
            view.allItemsCollectedBar = AddProgressBar(body);
            view.lockedContent = body.AddColumn(view.BuildLockedContent, 0, name: "locked").SetSize(height: Theme.ButtonHeight);
        });
        view.buttonContent = view.painelButtons.Find("entries")!;
        return view;
    }

    /// <summary>Builds the texts and buttons that the panel shows in place of the entry buttons while the player can't enter the auction.</summary>
    void BuildLockedContent(SceneObject parent)
    {
        goToTaskTransition = AddFade(parent.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Map, "great_find_task"), GoToUnlockTasks).Object);
        requiredLevelView = RequirementAuctionView.Build(parent);
        requiredLevelView.FillParent();
        completedTaskTransition = AddGroup("won", out var won);
        addToCollectionTransition = AddFade(won.AddActionButton(ButtonStyle.Navigation,
            new LocalizedText(TextTables.Map, "great_find_place"), GoToCollections).Object);
        itemLocationText = won.AddEmptyText(Theme.Heading with { FontSize = 18, Align = TextAlign.Centre });
        alreadyInCollectionTransition = AddFade(itemLocationText.Object);

        BaseTransition AddGroup(string name, out SceneObject group)
        {
            group = parent.AddChild(name).FillParent();
            return group.AddFadeTransition();
        }

        static BaseTransition AddFade(SceneObject child) => child.FillParent().AddFadeTransition();
    }
}
