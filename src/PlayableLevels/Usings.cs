global using Emberwick.PlayableLevel;
global using PlayableLevel.Feature.Cache;
global using PlayableLevel.Feature.Services;
global using PlayableLevel.Infrastructure.Cache;
global using PlayableLevel.Infrastructure.Services;
