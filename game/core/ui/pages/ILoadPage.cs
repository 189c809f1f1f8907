namespace Oskel.UI;

/// <summary>Loads the data that its owner needs.</summary>
public interface ILoad
{
    Task Load();
}

/// <summary>Loads the data of a page before it is shown. Implemented by a component on the page's object.</summary>
public interface ILoadPage : ILoad;
