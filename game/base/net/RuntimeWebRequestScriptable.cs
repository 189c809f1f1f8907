namespace Vantor.RuntimeData;

/// <summary>Counts the requests of each operation.</summary>
public class RuntimeWebRequestScriptable : RuntimeScriptable<WebRequestData>;

public class WebRequestData
{
    public int requestsCount;

    /// <summary>In the order in which the operations were first used.</summary>
    public List<RequestData> requestsLog = [];

    public void AddSuccessRequest(EndpointType endpoint) => Count(endpoint).successRequestCount++;

    public void AddFailRequest(EndpointType endpoint) => Count(endpoint).failRequestCount++;

    RequestData Count(EndpointType endpoint)
    {
        var data = requestsLog.Find(known => known.endpointType == endpoint);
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
