namespace Oskel.UI;

/// <summary>An object that can load its data, for example from the server.</summary>
public interface ILoad
{
    Task Load();
}

/// <summary>Loads the data of a page before it is shown. Implemented by a component on the page's object.</summary>
public interface ILoadPage : ILoad;
