using System.Text.Json.Serialization.Metadata;

namespace Vantor.Server;

/// <summary>A list inside a record whose entries have rows of their own, since there are many and few change at a time.</summary>
sealed class RowList
{
    static readonly Dictionary<Type, RowList> all = new(
    [
        In("itemsData", static (PlayerInventoryData inventory) => inventory.itemsData, static item => item.playerItemId),
        In("entries", static (Backups backups) => backups.entries, static backup => backup.about.id),
        In("BuildingsData", static (PlayerCityData city) => city.buildingsData, static building => building.playerBuildingId),
    ]);

    readonly string member;
    readonly Func<object, IList> entriesOf;
    readonly Func<object, string> idOf;

    RowList(string member, Type entryType, Func<object, IList> entriesOf, Func<object, string> idOf) =>
        (this.member, EntryType, this.entriesOf, this.idOf) = (member, entryType, entriesOf, idOf);

    static KeyValuePair<Type, RowList> In<TRecord, TEntry>(string member, Func<TRecord, List<TEntry>> list, Func<TEntry, string> id)
        where TRecord : class where TEntry : class =>
        new(typeof(TRecord), new RowList(member, typeof(TEntry), record => list((TRecord)record), entry => id((TEntry)entry)));

    /// <summary>Writes a record without the list that has rows of its own; for nothing else, or the list is lost.</summary>
    public static JsonSerializerOptions Options { get; } = CreateOptions();

    static JsonSerializerOptions CreateOptions()
    {
        var options = GameJson.Create();
        options.TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { LeaveOutList } };
        return options;
    }

    static void LeaveOutList(JsonTypeInfo type)
    {
        if (Of(type.Type) is not { } list)
            return;
        for (var index = type.Properties.Count - 1; index >= 0; index--)
            if (type.Properties[index].Name == list.member)
                type.Properties.RemoveAt(index);
    }

    public static RowList? Of(Type type) => all.GetValueOrDefault(type);

    public Type EntryType { get; }

    public IList EntriesOf(object record) => entriesOf(record);

    public string IdOf(object entry) => idOf(entry);

    public void Add(object record, object entry) => entriesOf(record).Add(entry);
}
