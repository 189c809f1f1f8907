namespace Vantor.RuntimeData;

/// <summary>Holds how many requests were sent to each endpoint.</summary>
public class RuntimeWebRequestScriptable : RuntimeScriptable<WebRequestData>;

public class WebRequestData
{
    public int requestsCount;

    /// <summary>How many requests to each endpoint have succeeded and failed, in the order in which the endpoints were first used.</summary>
    public List<RequestData> requestsLog = [];

    public void AddSuccessRequest(EndpointType endpoint) => CountRequest(endpoint).successRequestCount++;

    public void AddFailRequest(EndpointType endpoint) => CountRequest(endpoint).failRequestCount++;

    RequestData CountRequest(EndpointType endpoint)
    {
        var data = requestsLog.Find(request => request.endpointType == endpoint);
        if (data is null)
            requestsLog.Add(data = new() { endpointType = endpoint });
        data.requestCount++;
        requestsCount++;
        return data;
    }
}

public class RequestData
{
    public EndpointType endpointType;
    public int requestCount;
    public int successRequestCount;
    public int failRequestCount;
}
