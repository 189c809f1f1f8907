namespace Vantor.SettingsData;

/// <summary>Base class of a container for a single settings record.</summary>
public abstract class SettingsScriptable<T> : BaseScriptableObject, ISettingsScriptable where T : BaseData, new()
{
    T? editorData, data;

    protected SettingsScriptable() { }

    /// <summary>Creates one of several containers of the same class. Each of them needs an id of its own.</summary>
    protected SettingsScriptable(string id) : base(id) => editorData = new T { id = id };

    /// <summary>The settings that are stored with the game. They are used until the server sends others.</summary>
    public T EditorData
    {
        get => editorData ??= ReadStoredRecord();
        set => editorData = value;
    }

    /// <summary>The settings that are used at the moment: those from the server or, if it hasn't sent any, the stored ones.</summary>
    public T Data
    {
        get => data ??= PrepareAndReturn(EditorData);
        set => data = value;
    }

    public virtual void Initialize(BaseData? serverSettings = null)
    {
        var record = (T?)serverSettings ?? EditorData;
        Data = PrepareAndReturn(record);
    }

    protected virtual T ReadStoredRecord() => new();

    /// <summary>Prepares a new record for its use, for example by creating references or dictionaries.</summary>
    protected virtual void PrepareRecord(T record) { }

    T PrepareAndReturn(T record)
    {
        PrepareRecord(record);
        return record;
    }
}
