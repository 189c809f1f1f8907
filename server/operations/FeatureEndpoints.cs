namespace Vantor.Server;

/// <summary>Base class for a feature's request handlers. A handler checks a request, changes the player's records and returns the response. Other classes save
/// the changes, recognise repeated requests, and add the changed records to the response.</summary>
public abstract class FeatureEndpoints
{
    readonly List<ApiOperation> operations = [];

    public IReadOnlyList<ApiOperation> Operations => operations;

    /// <summary>Called before each request that a player sends to any feature, for example to start a new day.</summary>
    public virtual void UpdateBeforeEachRequest(Player player, DateTime now) { }

    /// <summary>Called after each request that a player sends to any feature, when all events of the request have been handled.</summary>
    public virtual void UpdateAfterEachRequest(Player player, DateTime now) { }

    /// <summary>Called for every event that an operation of any feature reports. The handler may still change the player.</summary>
    public virtual void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now) { }

    protected void MapGet(OperationPath path, Func<Player, DateTime, object> handler) =>
        AddOperation(HTTPVerb.GET, path, (player, request) => handler(player, request.ArrivalTime));

    protected void MapGet<TRequest>(OperationPath path, Func<Player, TRequest, DateTime, object> handler) where TRequest : class =>
        AddOperation(HTTPVerb.GET, path, (player, request) => handler(player, request.ReadHeaders<TRequest>(), request.ArrivalTime));

    /// <summary>Registers a GET handler that needs the whole request, for example to know whether it is from the staff.</summary>
    protected void MapGet<TRequest>(OperationPath path, Func<Player, TRequest, ApiRequest, object> handler) where TRequest : class =>
        AddOperation(HTTPVerb.GET, path, (player, request) => handler(player, request.ReadHeaders<TRequest>(), request));

    protected void MapPost(OperationPath path, Func<Player, DateTime, object> handler) =>
        AddOperation(HTTPVerb.POST, path, (player, request) => handler(player, request.ArrivalTime));

    protected void MapPost<TRequest>(OperationPath path, Func<Player, TRequest, DateTime, object> handler) where TRequest : class =>
        AddOperation(HTTPVerb.POST, path, (player, request) => handler(player, request.ReadBody<TRequest>(), request.ArrivalTime));

    protected void MapPut<TRequest>(OperationPath path, Func<Player, TRequest, DateTime, object> handler) where TRequest : class =>
        AddOperation(HTTPVerb.PUT, path, (player, request) => handler(player, request.ReadBody<TRequest>(), request.ArrivalTime));

    protected void MapDelete<TRequest>(OperationPath path, Func<Player, TRequest, DateTime, object> handler) where TRequest : class =>
        AddOperation(HTTPVerb.DELETE, path, (player, request) => handler(player, request.ReadBody<TRequest>(), request.ArrivalTime));

    void AddOperation(HTTPVerb verb, OperationPath path, Func<Player, ApiRequest, object> handler) =>
        operations.Add(new ApiOperation(verb, path.UrlPath, handler));
}
