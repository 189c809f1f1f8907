using Vantor.Notifications;
using Vantor.UI;

namespace Vantor.BigTasks;

partial class BigTasksPage
{
    const int Finds = 5, Tasks = 3;

    static readonly Vector2 taskSize = new(560, 98);

    static readonly TextStyle boardTextStyle = Theme.TextOnColour(22, Colour.FromHex("6B4526")) with { Wraps = false };

    public static UIPage Build(SceneObject place)
    {
        var home = place.Child("great finds").FillParent();
        var page = home.Add<UIPage>();
        home.Add<BigTasksPage>(finds =>
        {
            finds.BuildTabs(home);
            finds.vault = VaultDoorView.Build(home);
            finds.vault.Object.PinAt(new(0, 1), new(300), new(70, -62));
            var road = home.Row(null, Theme.SpacingM, name: "road").PinAt(Vector2.Zero, new(480, Big5ItemButton.Size), new(24, -8));
            finds.doors = [.. Enumerable.Range(0, Finds).Select(_ => Big5ItemButton.Build(road))];
            finds.BuildTasks(home);
            page.transitions = [home.AddStaggeredTransition()];
            page.onEnterPage.Add(finds.Fill);
            page.onExitPage.Add(finds.Close);
        });
        return page;
    }

    void BuildTabs(SceneObject home)
    {
        collectionTabGroup = home.Tabs([.. DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.EnabledBig5Pins
            .Select(static pin => (pin.id, HelperCore.GetLocalizedCollection(pin.trackingId)))]);
        collectionTabGroup.onAwake = false;
        collectionTabGroup.onSelectTabChange.Add(ChangeCollectionTab);
        foreach (var tab in collectionTabGroup.tabs)
            NotificationWithNumberTriggerComponent.AddTo<BigTasksTabNotificationTrigger>(tab, badge => badge.pinId = tab.id);
        collectionTabGroup.Object.PinAt(new(0, 1), new(530, 46), new(14, 0));
        levels = [.. collectionTabGroup.tabs.Select(static tab =>
        {
            Half(tab.tabTexts[^1], 1);
            return Half(tab.lockedTab!.Text("", Theme.Label with { Align = TextAlign.Centre, Wraps = false }), 0);
        })];

        static Text Half(Text text, float upper)
        {
            text.Object.PinAt(new(0.5f, upper), new(236, 22), new(0, upper == 0 ? 4 : -2));
            return text;
        }
    }

    /// <summary>Places the item's card beside the vault while tasks fill the right half of the page, otherwise in that half.</summary>
    void PositionCard(bool besideVault)
    {
        card.Object.PinAt(besideVault ? new(0, 1) : Vector2.One, ItemCardFactory.CellSize, besideVault ? new(420, -138) : new(-207, -84));
        card.Object.LocalScale = new(besideVault ? 1 : 1.4f);
    }

    void BuildTasks(SceneObject home)
    {
        var side = home.Column(null, Theme.SpacingS, name: "tasks").PinAt(Vector2.One, new(taskSize.X, 436), new(-10, 2));
        itemName = side.Text("", boardTextStyle with { Size = 27 });
        itemName.Object.SetSize(height: 36);
        stateText = side.Text("", boardTextStyle with { Size = 18 });
        stateText.Object.SetSize(height: 24);
        units = [.. Enumerable.Range(0, Tasks).Select(_ => BigTaskUnit.Build(side, taskSize))];
        level = RequiredLevelCard.Build(home, taskSize);
        level.Object.PinAt(Vector2.One, taskSize, new(-10, -322));
        card = home.ItemCard();
        auctionButton = home.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HubTasks, "take_me_there"), GoToAuction, 300, 64).PressOnEnter();
        auctionButton.Object.PinAt(Vector2.One, new(300, 64), new(-140, -330));
        collectionButton = home.ActionButton(ButtonStyle.See, new LocalizedText(Texts.Map, "great_find_place"), GoToCollections, 300, 64).PressOnEnter();
        collectionButton.Object.PinAt(Vector2.One, new(300, 64), new(-140, -330));
    }
}
