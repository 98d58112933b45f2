using Lexora.Engine;
using Lexora.Scenes;

using var window = new Window("Lexora");
using var stage = new Stage();
stage.Open(WorkshopScene.Build());
window.Run(stage);
